/*
 * Builds sound clips from lists and music from score files, and saves all of it as Ogg. For clips,
 * Record writes the notes of a whole list into one MIDI file, has it played once, then cuts each
 * take out of the recording, mixes in its noises and tones and levels it. Music goes through
 * Score.Play, mastering, swells and a closing rest, one file at a time per thread. Parallel work
 * shares only the finished recording, which it reads but does not change.
 */
namespace Cloudlift.ContentBuilder.Sounds;

/// Turns the scores of content/sounds/scores into the files the game plays.
public static class SoundBuilder
{
    /// Of a match; every clip says how far it lies above or below.
    const float MatchLoudness = -17, MusicLoudness = -17;

    /// Long enough for the last note and its echo to fade before the next clip of the same recording.
    const float Fading = 3.5f;

    /// How much higher each take of a clip is than the first, in half tones.
    static readonly float[] Takes = [0, 0.6f, -0.6f, 0.3f, -0.3f];

    /// <summary>
    /// No names builds everything; otherwise a clip or piece is built if its name contains one of
    /// them, in any case.
    /// </summary>
    public static void Build(string content, string[] names)
    {
        var sounds = Path.Combine(content, "sounds");
        var scores = Path.Combine(sounds, "scores");
        bool Wanted(string name) => names.Length == 0 || names.Any(part => name.Contains(part, StringComparison.OrdinalIgnoreCase));

        foreach (var file in Directory.GetFiles(scores, "*.jsonc").Order())
        {
            var folder = Path.Combine(sounds, Path.GetFileNameWithoutExtension(file));
            var wanted = ClipList.Read(file).Where(clip => Wanted(clip.Key)).ToArray();
            if (wanted.Length > 0)
                Record(folder, file, wanted);
        }
        Parallel.ForEach(Directory.GetFiles(Path.Combine(scores, "music"), "*.txt").Where(file => Wanted(Path.GetFileNameWithoutExtension(file))), file =>
        {
            var score = Score.Read(file);
            var sound = score.Play();
            Mastering.Finish(sound, MusicLoudness + score.Level, score.Air);
            score.Swell(sound);
            // Comes last, since Play has already trimmed the ends and silence has no part in the
            // mastering.
            sound.Rest(score.Rest);
            Save(sound, Path.Combine(sounds, "music", Path.GetFileNameWithoutExtension(file) + ".ogg"), quality: 4);
        });
    }

    /// All clips of a list are played in one go, a pause apart: starting the instruments takes longer than playing them.
    static void Record(string folder, string file, KeyValuePair<string, Clip>[] clips)
    {
        var midi = new MidiFile();
        var takes = new List<(string Name, Clip Clip, float Start, float Length, float HalfTones)>();
        var at = 0f;
        // A plain clip is played once. Takes may be no more than the offsets in the table above.
        foreach (var (name, clip) in clips)
            for (var i = 0; i < Math.Max(1, Math.Max(clip.Climb, clip.Takes)); i++)
            {
                try
                {
                    // The take lasts until its notes or its latest burst end, whichever is later;
                    // without bursts their end counts as 0.
                    var length = Math.Max(Write(midi, clip, at, clip.Climb > 0 ? i : 0), clip.Gusts.Concat(clip.Tones).Select(b => b.At + b.Over + b.Length).DefaultIfEmpty().Max());
                    // A climbing clip's noises rise as its notes do: on 0 2 4 7 9 the fourth take
                    // is 7 half tones up. Unless the clip has takes, its scale must contain 0,
                    // because the climb starts from C, key 60.
                    takes.Add((clip is { Climb: 0, Takes: 0 } ? name : $"{name}_{i + 1}", clip, at, length, clip.Takes > 0 ? Takes[i] : Notes.Climb(60, i, clip.Scale) - 60));
                    at += length + Fading;
                }
                catch (ContentException error)
                {
                    throw new ContentException($"{file}, \"{name}\": {error.Message}", error);
                }
            }

        var recording = Programs.Play(midi, at);
        Parallel.ForEach(takes, take =>
        {
            // A tail of 3.3 s lets the sound ring out and still ends before the next take starts.
            // A loop needs none, as its end runs into its beginning.
            var sound = new Sound(take.Length + (take.Clip.Loop > 0 ? 0 : Fading - 0.2f));
            // Only gusts and tones are shifted by this; climbing notes were already written
            // higher. 0.6 half tones is a factor of about 1.035.
            var higher = MathF.Pow(2, take.HalfTones / 12f);
            // Takes differ by the code of their last digit, so "_1" starts at 4900 and "_2" at
            // 5000. Seeds are the same in every build, and so is the noise.
            var seed = take.Clip.Takes > 0 ? take.Name[^1] * 100 : 1;
            foreach (var gust in take.Clip.Gusts.SelectMany(Grains))
                Noise.Gust(sound, gust with { From = gust.From * higher, To = gust.To * higher }, seed++);
            foreach (var tone in take.Clip.Tones.SelectMany(Grains))
                Noise.Tone(sound, tone with { From = tone.From * higher, To = tone.To * higher });
            Noise.Room(sound, take.Clip.Room);
            if (take.Clip.Notes.Length > 0)
            {
                var notes = recording.Part(take.Start, sound.Length / (float)Sound.Rate);
                // Mix is measured against the notes: 1 makes the noises as loud as they are, 0.5
                // puts them 6 decibels below. Without notes it has no effect.
                sound.Scale(take.Clip.Mix * MathF.Pow(10, (notes.Loudness() - sound.Loudness()) / 20));
                sound.Add(notes);
            }
            // Cut before the loop is closed, so a looping clip ends up shorter than Length by its
            // overlap.
            if (take.Clip.Length > 0)
                sound = sound.Part(0, take.Clip.Length);
            if (take.Clip.Loop > 0)
                sound.CloseLoop(take.Clip.Loop);
            else
                sound.Trim();
            // Levelled last, when cutting, looping and fading can no longer change the loudness.
            sound.SetLoudness(MatchLoudness + take.Clip.Level);
            Save(sound, Path.Combine(folder, take.Name + ".ogg"), quality: 5);
        });
    }

    static IEnumerable<Burst> Grains(Burst burst, int index) => burst.Grains > 0 ? Noise.Scatter(burst, index) : [burst];

    /// <summary>
    /// Lines all begin at the start and sound together; the longest gives the length returned, in
    /// which ringing is not counted.
    /// </summary>
    static float Write(MidiFile midi, Clip clip, float start, int steps)
    {
        midi.Begin(start);
        var end = start;
        foreach (var line in clip.Notes.Select(NoteLine.Read))
        {
            var at = start;
            foreach (var (names, length) in line.Bars.SelectMany(bar => bar))
            {
                // Drum keys name drums, not pitches, so they don't climb. With 0 steps the scale
                // is not consulted, and notes outside it are allowed.
                foreach (var name in names)
                    midi.Add(Notes.Instrument(line.Instrument), line.Instrument == "drums" || steps == 0 ? Notes.Key(name) : Notes.Climb(Notes.Key(name), steps, clip.Scale),
                        at, clip.Step * length + line.Ring, line.Strength);
                // A rest has no names but still moves time on.
                at += clip.Step * length;
            }
            end = Math.Max(end, at);
        }
        return end - start;
    }

    static void Save(Sound sound, string file, int quality)
    {
        // Does nothing if the folder exists, so parallel saves can each call it.
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        Programs.SaveOgg(sound, file, quality);
        Console.WriteLine($"{Path.GetFileName(Path.GetDirectoryName(file))}/{Path.GetFileName(file),-24} {sound.Length / (float)Sound.Rate,5:0.00} s");
    }
}
