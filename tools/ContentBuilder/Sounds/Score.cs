using System.Globalization;
using System.Text.RegularExpressions;

namespace Cloudlift.ContentBuilder.Sounds;

/// A piece of music: content/sounds/scores/music/NAME.txt. docs/content.md tells how one is written.
public sealed partial class Score
{
    sealed class Section
    {
        public Chord[] Chords = [];
        public readonly List<NoteLine> Lines = [];

        /// Beats a minute at its beginning and at its end; 0 is the piece's.
        public float Tempo, LastTempo;

        /// How loud it is at its beginning and at its end; 1 is full.
        public float Loud = 1, LastLoud = 1;

        /// Of the section that this one is like: an instrument that gets a line of its own here forgets its old one.
        public List<NoteLine> Borrowed = [];
    }

    /// Half tones above C of the root, and of each degree above the root.
    sealed record Chord(int Root, int Third, int Fifth, int Seventh);

    readonly Dictionary<string, Section> sections = [];

    /// Where sections begin, in seconds, and how loud the piece is there; between them it slides.
    readonly List<(float At, float Loud)> swells = [];
    string[] order = [];
    float tempo = 100;
    int beats = 4;

    /// The share of a beat that its first half takes: 0.5 is even, 0.66 a shuffle.
    float swing = 0.5f;

    /// Decibels above or below other music.
    public float Level { get; private set; }

    /// So many decibels more for what lies above the voices.
    public float Air { get; private set; } = 3;

    /// Played once, with an end that fades; everything else repeats.
    public bool IsOnce { get; private set; }

    /// Seconds of silence after such an end: the game repeats all music.
    public float Rest { get; private set; }

    public static Score Read(string file)
    {
        var score = new Score();
        Section? section = null;
        var number = 0;
        foreach (var raw in File.ReadLines(file))
        {
            number++;
            var line = raw.Split("//")[0].Trim();
            if (line == "")
                continue;
            try
            {
                var word = line.Split([' ', ':'], 2);
                switch (word[0])
                {
                    case "tempo":
                        var tempos = word[1].Split(" to ").Select(tempo => float.Parse(tempo, CultureInfo.InvariantCulture)).ToArray();
                        if (section == null)
                            score.tempo = tempos[0];
                        else
                            (section.Tempo, section.LastTempo) = (tempos[0], tempos[^1]);
                        break;
                    case "beats": score.beats = int.Parse(word[1]); break;
                    case "swing": score.swing = float.Parse(word[1], CultureInfo.InvariantCulture); break;
                    case "loud":
                        var louds = word[1].Split(" to ").Select(loud => float.Parse(loud, CultureInfo.InvariantCulture)).ToArray();
                        (section!.Loud, section.LastLoud) = (louds[0], louds[^1]);
                        break;
                    case "level": score.Level = float.Parse(word[1], CultureInfo.InvariantCulture); break;
                    case "air": score.Air = float.Parse(word[1], CultureInfo.InvariantCulture); break;
                    case "once":
                        score.IsOnce = true;
                        score.Rest = word.Length > 1 ? float.Parse(word[1], CultureInfo.InvariantCulture) : 0;
                        break;
                    case "order": score.order = word[1].Split(' ', StringSplitOptions.RemoveEmptyEntries); break;
                    case "section":
                        var names = word[1].Split(" like ", StringSplitOptions.TrimEntries);
                        section = new Section();
                        if (names.Length > 1)
                        {
                            if (!score.sections.TryGetValue(names[1], out var model))
                                throw new ContentException($"no section \"{names[1]}\" above this one");
                            section = new Section { Chords = model.Chords, Borrowed = [.. model.Borrowed, .. model.Lines], Tempo = model.Tempo, LastTempo = model.LastTempo, Loud = model.Loud, LastLoud = model.LastLoud };
                        }
                        score.sections[names[0]] = section;
                        break;
                    case "chords": section!.Chords = word[1].Split('|').Select(ReadChord).ToArray(); break;
                    default:
                        if (section is not { Chords.Length: > 0 })
                            throw new ContentException("notes must come after \"section NAME\" and its \"chords:\"");
                        var notes = NoteLine.Read(line);
                        if (notes.Bars.Length != 1 && notes.Bars.Length != section.Chords.Length)
                            throw new ContentException($"{notes.Bars.Length} bars, but the section has {section.Chords.Length} chords");
                        // A wrong name is told with its line, not when it is played.
                        Notes.Instrument(notes.Instrument);
                        foreach (var name in notes.Bars.SelectMany(bar => bar).SelectMany(played => played.Names))
                            Key(name, notes, section.Chords[0]);
                        section.Borrowed.RemoveAll(line => line.Instrument == notes.Instrument);
                        section.Lines.Add(notes);
                        break;
                }
            }
            catch (Exception error) when (error is ContentException or FormatException)
            {
                throw new ContentException($"{file}, line {number}: {error.Message}", error);
            }
        }
        if (score.order.Length == 0 || Array.Find(score.order, name => !score.sections.ContainsKey(name)) is { } missing)
            throw new ContentException($"{file}: \"order\" must name the sections to play, each of them written above");
        return score;
    }

    /// Played twice and cut in the middle: what rings out at the end is heard at the beginning. The instruments never play
    /// exactly the same twice, so the two ends melt into each other, just before the first beat.
    public Sound Play()
    {
        const float Seam = 0.03f;
        var midi = new MidiFile();
        var length = Write(midi, 0);
        if (IsOnce)
        {
            const float Fading = 5;
            var once = Programs.Play(midi, length + Fading).Part(0, length + Fading);
            once.Trim();
            return once;
        }
        Write(midi, length);
        var sound = Programs.Play(midi, 2 * length).Part(length - Seam, length + Seam);
        sound.CloseLoop(Seam, isSameTwice: true);
        return sound;
    }

    float Write(MidiFile midi, float at)
    {
        var chance = new Random(1);
        foreach (var name in order)
        {
            var section = sections[name];
            swells.Add((at, section.Loud));
            for (var i = 0; i < section.Chords.Length; i++)
            {
                var tempo = section.Tempo == 0 ? this.tempo : section.Tempo + (section.LastTempo - section.Tempo) * (i + 0.5f) / section.Chords.Length;
                var bar = beats * 60 / tempo;
                foreach (var line in section.Borrowed.Concat(section.Lines))
                {
                    var played = line.Bars[line.Bars.Length == 1 ? 0 : i];
                    var step = bar / played.Sum(note => note.Steps);
                    var start = at;
                    foreach (var (names, steps) in played)
                    {
                        // People lean on the first beat, let a phrase of four bars swell and ebb, and never play quite evenly.
                        var phrase = (i % 4 + (start - at) / bar) / 4;
                        var strength = line.Strength * (start == at ? 1.08f : 0.96f) * (0.92f + 0.14f * MathF.Sin(MathF.PI * phrase)) * (0.95f + 0.1f * chance.NextSingle());
                        var late = chance.NextSingle() * 0.012f;
                        foreach (var note in names)
                        {
                            var key = Key(note, line, section.Chords[i]);
                            if (played.Length == 1 && Lies(line, section, key, i - 1))
                                continue;
                            var held = 0;
                            while (played.Length == 1 && Lies(line, section, key, i + held + 1))
                                held++;
                            midi.Add(Notes.Instrument(line.Instrument), key,
                                at + Swing(start - at, tempo) + late, step * steps * 0.96f + held * bar + line.Ring, strength, line.Side);
                            // Fingers and mallets reach the notes of a chord one after the other.
                            if (line.Ring > 0)
                                late += 0.009f;
                        }
                        start += step * steps;
                    }
                }
                at += bar;
            }
            swells.Add((at, section.LastLoud));
        }
        return at;
    }

    /// After mastering, which would even them out again.
    public void Swell(Sound sound)
    {
        if (!swells.Exists(swell => swell.Loud != 1))
            return;
        var next = 0;
        for (var i = 0; i < sound.Length; i++)
        {
            var at = i / (float)Sound.Rate;
            while (next < swells.Count && swells[next].At <= at)
                next++;
            var (before, after) = (swells[Math.Max(0, next - 1)], swells[Math.Min(next, swells.Count - 1)]);
            var loud = after.At <= before.At ? after.Loud : before.Loud + (after.Loud - before.Loud) * (at - before.At) / (after.At - before.At);
            sound.Left[i] *= loud;
            sound.Right[i] *= loud;
        }
    }

    /// Whole chords of singing instruments lie: what the next one shares with them sounds on, instead of swelling anew in every bar.
    static bool Lies(NoteLine line, Section section, int key, int bar) =>
        line is { IsNear: true, Ring: 0 } && bar >= 0 && bar < section.Chords.Length
        && line.Bars[line.Bars.Length == 1 ? 0 : bar] is [var whole] && whole.Names.Any(name => Key(name, line, section.Chords[bar]) == key);

    float Swing(float seconds, float tempo)
    {
        var beat = 60 / tempo;
        var part = seconds / beat % 1;
        return seconds + beat * ((part < 0.5f ? 2 * swing * part : swing + (part - 0.5f) * 2 * (1 - swing)) - part);
    }

    /// With "from", numbers are degrees of the bar's chord: 1 its root, the first one at or above that note, 8 an octave higher.
    /// With "near", each is played where it lies closest to that note: from chord to chord, every voice takes the shortest way.
    static int Key(string note, NoteLine line, Chord chord)
    {
        if (line.From == null || !int.TryParse(note, out var degree))
            return Notes.Key(note);
        var lowest = Notes.Key(line.From);
        if (line.IsNear)
        {
            var key = Key(note, line with { IsNear = false }, chord) - lowest;
            return lowest + ((key + 6) % 12 + 12) % 12 - 6;
        }
        var root = lowest + ((chord.Root - lowest) % 12 + 12) % 12;
        return root + 12 * ((degree - 1) / 7) + ((degree - 1) % 7) switch
        {
            0 => 0,
            1 => 2,
            2 => chord.Third,
            4 => chord.Fifth,
            5 => 9,
            6 => chord.Seventh,
            _ => 5,
        };
    }

    static Chord ReadChord(string text)
    {
        if (ChordName().Match(text.Trim()) is not { Success: true } match)
            throw new ContentException($"no chord \"{text.Trim()}\"; chords look like C, F#m, G7, Am7, Cmaj7, Dsus or Bdim");
        var root = Notes.Step(match.Groups[1].Value);
        return match.Groups[2].Value switch
        {
            "m" or "m7" => new(root, 3, 7, 10),
            "maj7" => new(root, 4, 7, 11),
            "sus" => new(root, 5, 7, 10),
            "dim" => new(root, 3, 6, 9),
            _ => new(root, 4, 7, 10),
        };
    }

    [GeneratedRegex("^([A-G][#b]?)(m|m7|7|maj7|sus|dim)?$")]
    private static partial Regex ChordName();
}
