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
    }

    /// Half tones above C of the root, and of each degree above the root.
    sealed record Chord(int Root, int Third, int Fifth, int Seventh);

    readonly Dictionary<string, Section> sections = [];
    string[] order = [];
    float tempo = 100;
    int beats = 4;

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
                    case "tempo": score.tempo = float.Parse(word[1], CultureInfo.InvariantCulture); break;
                    case "beats": score.beats = int.Parse(word[1]); break;
                    case "order": score.order = word[1].Split(' ', StringSplitOptions.RemoveEmptyEntries); break;
                    case "section": section = score.sections[word[1].Trim()] = new Section(); break;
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
                            Key(name, notes.From, section.Chords[0]);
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

    /// Played twice and cut in the middle: what rings out at the end is heard at the beginning, so the loop has no seam.
    public Sound Play()
    {
        var midi = new MidiFile();
        var length = Write(midi, 0);
        Write(midi, length);
        return Programs.Play(midi, 2 * length).Part(length, length);
    }

    float Write(MidiFile midi, float at)
    {
        var bar = beats * 60 / tempo;
        var chance = new Random(1);
        foreach (var name in order)
        {
            var section = sections[name];
            for (var i = 0; i < section.Chords.Length; i++, at += bar)
                foreach (var line in section.Lines)
                {
                    var played = line.Bars[line.Bars.Length == 1 ? 0 : i];
                    var step = bar / played.Sum(note => note.Steps);
                    var start = at;
                    foreach (var (names, steps) in played)
                    {
                        // People lean on the first beat, and never play quite evenly.
                        var strength = line.Strength * (start == at ? 1.08f : 0.96f) * (0.95f + 0.1f * chance.NextSingle());
                        var late = start == 0 ? 0 : chance.NextSingle() * 0.012f;
                        foreach (var note in names)
                            midi.Add(Notes.Instrument(line.Instrument), Key(note, line.From, section.Chords[i]),
                                start + late, step * steps * 0.96f + line.Ring, strength, line.Side);
                        start += step * steps;
                    }
                }
        }
        return at;
    }

    /// With "from", numbers are degrees of the bar's chord: 1 its root, the first one at or above that note, 8 an octave higher.
    static int Key(string note, string? from, Chord chord)
    {
        if (from == null || !int.TryParse(note, out var degree))
            return Notes.Key(note);
        var lowest = Notes.Key(from);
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
