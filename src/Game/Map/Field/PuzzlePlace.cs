using System.Numerics;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Field;

/// What a puzzle asks of whoever touches its parts.
public enum PuzzleKind
{
    /// Touch them in the order in which the file has them.
    States,

    /// Some parts change others; all have to be awake together.
    Torches,

    /// Things along a way are lit one after the other.
    Fire,

    /// Turn them until water runs through all, from the first to the last.
    Fountain,

    /// Turn them until they fit.
    Rotation,
}

/// A word of a puzzle's row that only these kinds know. Beside any other kind it is a mistake.
[AttributeUsage(AttributeTargets.Property)]
public sealed class OnlyForAttribute(params PuzzleKind[] kinds) : Attribute
{
    public IReadOnlyList<PuzzleKind> Kinds => kinds;
}

/// A puzzle of an island, in the island's own file. It belongs to a thing, begins when the thing gets into this state, and uses the thing once it is solved.
public sealed record PuzzlePlace(PuzzleKind Kind, uint Thing, int State = 0)
{
    /// Its texts begin like this: NAME_HELP stands above, NAME_HINT is said after a wrong touch, NAME_ELSE when something else is touched.
    public string Text { get; init; } = "";

    /// Whoever knows how it goes says NAME_SINGS while its parts show themselves.
    public string Singer { get; init; } = "";

    /// Where the camera looks, from the thing's foot, and half the height that it shows.
    public Vector2 View { get; init; }
    public float Zoom { get; init => field = value.Within(0.2f, 50); } = 2.4f;

    /// A scene of content/map/scenes that shows what has been found, before the first touch.
    public string Scene { get; init; } = "";

    /// Who walks for the player goes here when it begins, out of the picture's way.
    public MapCell? Player { get; init; }

    /// The thing's states in which its parts are there, from and to; usually always.
    public int[] SeenIn { get; init; } = [];

    /// What the names of its pictures end with: one for each state of a part. Touched: shown for a moment. Wrong: shown when it wasn't its turn.
    /// Final: over a part that is right for good. Waking: pictures on the way to the second state.
    public string[] Looks { get; init; } = ["_0", "_1"];
    [OnlyFor(PuzzleKind.States, PuzzleKind.Torches)]
    public string Touched { get; init; } = "";
    [OnlyFor(PuzzleKind.States)]
    public string Wrong { get; init; } = "";
    [OnlyFor(PuzzleKind.Fountain, PuzzleKind.Rotation)]
    public string Final { get; init; } = "";
    [OnlyFor(PuzzleKind.Torches)]
    public string Waking { get; init; } = "";

    /// What is said when somebody wants to turn such a part.
    [OnlyFor(PuzzleKind.Rotation)]
    public string Sewn { get; init; } = "";

    /// What lies on the ground below a part in its right state.
    [OnlyFor(PuzzleKind.Fire)]
    public string Below { get; init; } = "";

    /// Sounds of map.jsonc: a part is touched, comes into its right state, leaves it.
    public string Sound { get; init; } = "";
    public string RightSound { get; init; } = "PuzzleRight";
    [OnlyFor(PuzzleKind.Torches)]
    public string BackSound { get; init; } = "";
    public string SolvedSound { get; init; } = "PuzzleSolved";

    /// The state that is right, when a part doesn't say otherwise.
    public int Right { get; init; } = 1;

    /// Its parts hang, and swing when they are touched.
    public bool Hangs { get; init; }

    /// Seconds between two parts that show themselves one after the other.
    public float Pace { get; init => field = value.Within(0, 60); } = 0.1f;

    /// So many misses, and the parts that count show themselves.
    public int HintAfter { get; init; } = 3;

    /// Of a rotation: each piece is right by itself, whatever the others are. Of an order: a wrong touch takes nothing back but itself.
    [OnlyFor(PuzzleKind.States, PuzzleKind.Rotation)]
    public bool IsLenient { get; init; }

    /// Of an order: whoever turns the last right one away begins anew, too.
    [OnlyFor(PuzzleKind.States)]
    public bool KeepsGround { get; init; }

    /// Seconds in which one can enjoy it before the story goes on; and those in which the camera stays at least, once it is solved.
    [OnlyFor(PuzzleKind.States)]
    public float Closing { get; init => field = value.Within(0, 60); }
    public float Enjoying { get; init => field = value.Within(0, 60); } = 1.2f;

    /// From the thing's foot, where the signs of its parts rise.
    public Vector2 SignsFrom { get; init; }

    /// Of a fountain: where the water comes from, and what it looks like where it ends.
    [OnlyFor(PuzzleKind.Fountain)]
    public Vector2 Source { get; init; }
    [OnlyFor(PuzzleKind.Fountain)]
    public string Splash { get; init; } = "";

    public PuzzlePartPlace[] Parts { get; init; } = [];

    /// Things of the island are its parts.
    public bool IsOfThings => Kind == PuzzleKind.Fire;

    /// They answer too, but have no part in it.
    public PuzzlePartPlace[] Decoys { get; init; } = [];

    /// What comes once it is solved, one after the other.
    public PuzzlePartPlace[] Comes { get; init; } = [];
}

/// Something to touch. Its place counts from the foot of the puzzle's thing, or from the middle of a cell.
public sealed record PuzzlePartPlace(string Picture = "", Vector2 Shift = default, float Up = 0, int First = 0)
{
    public MapCell? At { get; init; }

    /// It stands so much nearer than others there.
    public float Nearer { get; init; }
    public float Size { get; init; } = 1;

    /// The state that is right.
    public int? Right { get; init; }

    /// In place of pictures: how far its one picture is turned in each state, clockwise in degrees.
    [OnlyFor(PuzzleKind.Rotation)]
    public float[] Turns { get; init; } = [];

    /// The parts that a touch changes, by their place in the list, counted from 1.
    [OnlyFor(PuzzleKind.Torches)]
    public int[] Changes { get; init; } = [];

    /// Of a part that changes others: after so many touches it is as at the beginning, and what is said when a touch would bring it into a state.
    /// The one after the last is asked for by the touch that begins anew.
    [OnlyFor(PuzzleKind.Torches)]
    public int States { get; init; } = 1;
    [OnlyFor(PuzzleKind.Torches)]
    public PuzzleMessage[] Messages { get; init; } = [];

    /// Hangs on each part that this one changes.
    [OnlyFor(PuzzleKind.Torches)]
    public string Knot { get; init; } = "";

    /// This thing of the island is the part.
    [OnlyFor(PuzzleKind.Fire)]
    public uint Thing { get; init; }

    /// All that matters of a way is that this one is lit.
    [OnlyFor(PuzzleKind.Fire)]
    public bool IsFinal { get; init; }

    /// Somebody walks there first.
    [OnlyFor(PuzzleKind.Torches, PuzzleKind.Fountain, PuzzleKind.Rotation)]
    public bool Walks { get; init; }

    /// A touch turns it further though it is right already.
    [OnlyFor(PuzzleKind.States)]
    public bool MovesOn { get; init; }

    /// It comes down from above, and flies away again.
    public bool Lands { get; init; }

    /// Rises where the puzzle's thing sings of this part.
    public string Sign { get; init; } = "";

    /// It shows no one that it is there.
    public bool IsQuiet { get; init; }

    public string? Sound { get; init; }

    /// Music that is heard as long as it is right, beside that of the other parts.
    [OnlyFor(PuzzleKind.States)]
    public string Voice { get; init; } = "";

    /// What is said when it is touched and nothing comes of it.
    public string Hint { get; init; } = "";
}

/// Said as soon as a part is to come into this state.
public sealed record PuzzleMessage(int Id, string Hint);
