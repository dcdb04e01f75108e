/*
 * Turns the names in scores into numbers for MidiFile.Add: a program for the instrument, a key for
 * the note or drum. Score and SoundBuilder look names up through Instrument and Key, which throw a
 * ContentException listing or describing what is allowed. Climb then moves a finished key along a
 * scale, for clips that come in rising takes. Nothing here changes after start-up, so builds
 * running side by side can share it.
 */
using System.Text.RegularExpressions;

namespace Cloudlift.ContentBuilder.Sounds;

/// Names of notes and instruments as scores write them.
public static partial class Notes
{
    /// Positions in the General MIDI sound set.
    static readonly Dictionary<string, int> Instruments = new()
    {
        ["piano"] = 0, ["celesta"] = 8, ["glockenspiel"] = 9, ["musicbox"] = 10, ["vibraphone"] = 11, ["marimba"] = 12,
        ["xylophone"] = 13, ["bells"] = 14, ["dulcimer"] = 15, ["accordion"] = 21, ["guitar"] = 24, ["bass"] = 32, ["violin"] = 40, ["cello"] = 42, ["tremolo"] = 44,
        ["pizzicato"] = 45, ["harp"] = 46, ["timpani"] = 47, ["strings"] = 48, ["softstrings"] = 49, ["choir"] = 52,
        ["trumpet"] = 56, ["tuba"] = 58, ["horn"] = 60, ["brass"] = 61, ["oboe"] = 68, ["bassoon"] = 70, ["clarinet"] = 71, ["piccolo"] = 72, ["flute"] = 73,
        ["recorder"] = 74, ["panflute"] = 75, ["whistle"] = 78, ["ocarina"] = 79, ["warmpad"] = 89, ["kalimba"] = 108,
        ["tinkle"] = 112, ["agogo"] = 113, ["steeldrum"] = 114, ["woodblock"] = 115, ["taiko"] = 116, ["tom"] = 117, ["drums"] = Drums,
    };

    /// Keys of the drum set.
    static readonly Dictionary<string, int> DrumKeys = new()
    {
        ["kick"] = 36, ["stick"] = 37, ["snare"] = 38, ["clap"] = 39, ["hat"] = 42, ["openhat"] = 46, ["crash"] = 49, ["ride"] = 51,
        ["tambourine"] = 54, ["cowbell"] = 56, ["bongo"] = 60, ["lowbongo"] = 61, ["conga"] = 63, ["lowconga"] = 64,
        ["highcopper"] = 67, ["copper"] = 68, ["cabasa"] = 69, ["shaker"] = 70, ["guiro"] = 73, ["clave"] = 75, ["block"] = 76, ["lowblock"] = 77, ["triangle"] = 81,
        ["sleigh"] = 83, ["chimes"] = 84,
    };

    /// <summary>
    /// One past 127, the highest General MIDI program, so it cannot be mistaken for an instrument.
    /// </summary>
    public const int Drums = 128;

    public static int Instrument(string name) => Instruments.TryGetValue(name, out var program)
        ? program
        : throw new ContentException($"no instrument \"{name}\"; there are: {string.Join(", ", Instruments.Keys)}");

    public static int Key(string name)
    {
        // Drums come first; their lower-case names cannot match the note pattern, which needs a
        // capital.
        if (DrumKeys.TryGetValue(name, out var drum))
            return drum;
        if (NoteName().Match(name) is not { Success: true } match)
            throw new ContentException($"no note \"{name}\"; notes look like C5, F#4 or Bb3, drums are: {string.Join(", ", DrumKeys.Keys)}");
        // Octave -1 starts at key 0. F#4 is 5 + 1 half tones above C, plus 12 * 5, so 66.
        return Step(match.Groups[1].Value) + 12 * (int.Parse(match.Groups[2].Value) + 1);
    }

    /// Half tones above C.
    public static int Step(string letter) =>
        "C D EF G A B".IndexOf(letter[0]) + (letter.EndsWith('#') ? 1 : letter.EndsWith('b') ? -1 : 0);

    /// So many steps higher on a scale of half tones above C.
    public static int Climb(int key, int steps, int[] scale)
    {
        // The scale rises from 0 to at most 11, and steps must not be negative.
        var at = Array.IndexOf(scale, key % 12);
        if (at < 0)
            throw new ContentException("what climbs may only use the notes it climbs on");
        at += steps;
        // On 0 2 4 7 9, key 64 climbed by 3 goes from place 2 to 5: 60 + 12 + 0 = 72.
        return key / 12 * 12 + at / scale.Length * 12 + scale[at % scale.Length];
    }

    [GeneratedRegex(@"^([A-G][#b]?)(-?\d)$")]
    private static partial Regex NoteName();
}
