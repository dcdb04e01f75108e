using System.Numerics;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.Timelines;

/// A scene as its director writes it: content/map/scenes/NAME.jsonc. docs/scenes.md has the words.
public sealed record SceneScript
{
    public const string Folder = "map/scenes";

    /// Files of content/map without their ending. A line with an island of its own counts only there.
    public SceneNames Island { get; init; } = new([]);

    /// Seconds.
    public float Length { get; init => field = value.Within(0.1f, 600); }

    /// Dark bars above and below.
    public bool Bars { get; init; } = true;

    public SceneLine[] Script { get; init; } = [];

    public static string PathOf(string name) => $"{Folder}/{name}.jsonc";

    public static SceneScript Parse(string text, string name) => MapFile.Parse<SceneScript>(text, name,
        new(typeof(SceneNames), typeof(object), names => new SceneNames(names switch
        {
            string one => [one],
            object[] many when Array.TrueForAll(many, item => item is string) => [.. many.Cast<string>()],
            _ => throw new FormatException("Here belongs a name, or a list of them"),
        })),
        new(typeof(SceneSpot), typeof(object), SceneSpot.Read));
}

public sealed record SceneNames(string[] All)
{
    public bool Contains(string name) => Array.IndexOf(All, name) >= 0;
}

/// When, who or what, and what becomes of it. What is not given stays as it is.
public sealed record SceneLine : IHasFilePlace
{
    /// Seconds from the beginning, and until all that this line says is so.
    public float At { get; init => field = value.Within(0, 600); }
    public float For { get; init => field = value.Within(0, 600); }
    public Ease Ease { get; init; }
    public string? Island { get; init; }

    // One of these.
    public string? Who { get; init; }

    /// Only when they are on the island already: the player may have come here without them.
    public bool IfHere { get; init; }
    public SceneSpot? Thing { get; init; }
    public SceneSpot? Camera { get; init; }
    public string? Sound { get; init; }
    public string? Music { get; init; }
    public int? Clouds { get; init; }
    public Color? Light { get; init; }
    public CameraShakeActionData.Power? Shake { get; init; }

    // Of people and things; some also of the rest.
    public SceneSpot? To { get; init; }
    public SceneSpot? With { get; init; }
    public Vector2? Shift { get; init; }
    public float? Up { get; init; }
    public float? Hop { get; init; }
    public string? Says { get; init; }
    public float? Opacity { get; init => field = value?.Within(0, 1); }
    public string? Does { get; init; }
    public SceneSpot? Looks { get; init; }
    public SceneSpot? Look { get; init; }
    public float? Size { get; init => field = value?.Within(0, 1000); }
    public float? Turn { get; init; }
    public bool? Flip { get; init; }
    public float? Pace { get; init => field = value?.Within(0, 100); }
    public float? Zoom { get; init => field = value?.Within(0.2f, 200); }
    public float? Volume { get; init => field = value?.Within(0, 1); }
    public float? From { get; init; }

    public FilePlace Place { get; set; }

    /// The subjects that this line names.
    public IEnumerable<string> Subjects => new (string Name, bool IsNamed)[]
    {
        ("who", Who != null), ("thing", Thing != null), ("camera", Camera != null), ("sound", Sound != null), ("music", Music != null),
        ("clouds", Clouds != null), ("light", Light != null), ("shake", Shake != null),
    }.Where(subject => subject.IsNamed).Select(subject => subject.Name);
}

/// A cell, several to walk along, the number of a thing, or somebody's name.
public sealed record SceneSpot(string? Name = null, int Number = -1, MapCell[]? Cells = null)
{
    public bool IsCells => Cells != null;

    /// Things are called by their number, too.
    public string Id => Name ?? $"{Number}";

    internal static SceneSpot Read(object value) => value switch
    {
        string name => new(Name: name),
        float number when number >= 0 && number == (int)number => new(Number: (int)number),
        object[] and [float x, float y] => new(Cells: [new((int)x, (int)y)]),
        object[] { Length: > 0 } cells when Array.TrueForAll(cells, cell => cell is object[] and [float, float]) =>
            new(Cells: [.. cells.Cast<object[]>().Select(cell => new MapCell((int)(float)cell[0], (int)(float)cell[1]))]),
        _ => throw new FormatException("Here belongs a name, a number, a cell [x, y] or a list of cells"),
    };

    public override string ToString() => Cells is null ? Id : string.Join(" ", Cells.Select(cell => $"[{cell.X}, {cell.Y}]"));
}
