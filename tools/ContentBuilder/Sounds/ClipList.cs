using System.Text.Json;
using System.Text.Json.Serialization;

namespace Cloudlift.ContentBuilder.Sounds;

/// Short sounds as a designer writes them: content/sounds/scores/NAME.jsonc.
public static class ClipList
{
    static readonly JsonSerializerOptions Json = new(JsonSerializerDefaults.Web)
    {
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
    };

    public static Dictionary<string, Clip> Read(string file)
    {
        var name = "";
        try
        {
            var clips = new Dictionary<string, Clip>();
            foreach (var (key, text) in JsonSerializer.Deserialize<Dictionary<string, JsonElement>>(File.ReadAllText(file), Json)!)
            {
                name = key;
                clips[key] = text.Deserialize<Clip>(Json)!;
            }
            return clips;
        }
        catch (JsonException error)
        {
            throw new ContentException($"{file}{(name == "" ? "" : $", \"{name}\"")}: {error.Message}", error);
        }
    }
}

public sealed class Clip
{
    /// Lines like "marimba 80: C5 E5+G5 - C6*4": instrument, strength to 100, then notes.
    /// + joins notes, - is a rest, *4 holds a note for four steps.
    public string[] Notes { get; init; } = [];

    /// Seconds from one note to the next.
    public float Step { get; init; } = 0.08f;

    public Burst[] Gusts { get; init; } = [];
    public Burst[] Tones { get; init; } = [];

    /// Echo on gusts and tones; notes bring their own.
    public float Room { get; init; } = 0.15f;

    /// How loud the gusts and tones are together, beside the notes: 1 is as loud.
    public float Mix { get; init; } = 1;

    /// Seconds after which it has faded, however long its notes would ring: what comes often must be short.
    public float Length { get; init; }

    /// Decibels above or below the sound of a match.
    public float Level { get; init; }

    /// So many clips, each one step higher: NAME_1, NAME_2 ...
    public int Climb { get; init; }

    /// So many clips that differ as two strikes of one hammer do: NAME_1, NAME_2 ... For what is heard all the time.
    public int Takes { get; init; }

    /// The notes it climbs on, upwards from C. They sound well together in whatever order they come.
    public string On { get; init; } = "C D E G A";

    public int[] Scale => [.. On.Split(' ').Select(Sounds.Notes.Step)];

    /// Seconds over which the end runs into the beginning of a sound that repeats.
    public float Loop { get; init; }
}
