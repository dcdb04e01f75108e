using Cloudlift.Engine.Animation;

namespace Cloudlift.Game.Match3;

/// What an item does when something happens to it. All views share these; a piece is a soft toy that stands on its cell.
/// Curves that are left out stay at rest. Times are in seconds.
public sealed class ItemMotion(string name, float length)
{
    public string Name => name;
    public float Length => length;

    /// Goes round until something else happens.
    public bool Loops { get; init; }

    /// It plays this to its end: its item is gone.
    public bool IsFarewell { get; init; }

    /// 1 is its own size.
    public Curve? Size { get; init; }

    /// Above 0 flat and wide, below 0 tall and thin, with its foot on the ground.
    public Curve? Squash { get; init; }

    /// In degrees.
    public Curve? Turn { get; init; }

    /// In cells: upwards, and the way it may be swapped.
    public Curve? Hop { get; init; }
    public Curve? Reach { get; init; }

    public Curve? Opacity { get; init; }

    /// How white it glows.
    public Curve? Flash { get; init; }
    public Curve? Grey { get; init; }

    /// Of pieces that fly together: how much of the way to the cell where their bomb appears.
    public Curve? Gather { get; init; }

    /// Of covers: how much is left of them, while what they cover stays.
    public Curve? Cover { get; init; }

    /// When the new layer is shown, or the crumbs fly.
    public float CrumbsAt { get; init; } = -1;

    public static readonly ItemMotion
        Idle = new("Idle", 0.1f),

        Spawn = new("Spawn", 0.26f)
        {
            Size = new((0, 0.2f), (0.22f, 1, Ease.Overshoot)),
            Opacity = new((0, 0), (0.1f, 1, Ease.Linear)),
        },

        /// A bomb waits until the pieces that make it have flown together.
        SpawnBomb = new("SpawnBomb", 0.5f)
        {
            CrumbsAt = 0.2f,
            Size = new((0, 0), (0.17f, 0), (0.27f, 1.35f, Ease.Out), (0.5f, 1, Ease.Overshoot)),
            Turn = new((0.17f, -35), (0.34f, 8), (0.5f, 0)),
            Flash = new((0, 1), (0.22f, 0.9f), (0.42f, 0)),
        },

        /// The frame in which it lands already shows the blow.
        MoveEnd = new("MoveEnd", 0.34f)
        {
            Squash = new((0, 0.08f), (0.035f, 0.17f, Ease.Out), (0.13f, -0.08f), (0.22f, 0.035f), (0.34f, 0)),
        },

        Cheer = new("Cheer", 0.6f)
        {
            Squash = new((0, 0), (0.08f, 0.14f, Ease.Out), (0.2f, -0.12f), (0.42f, 0.14f), (0.52f, -0.04f), (0.6f, 0)),
            Hop = new((0, 0), (0.08f, 0), (0.24f, 0.32f, Ease.Out), (0.4f, 0, Ease.In)),
        },

        /// It stays so until something else happens.
        Sigh = new("Sigh", 0.4f)
        {
            Squash = new((0, 0), (0.08f, -0.06f, Ease.Out), (0.25f, 0.15f), (0.4f, 0.09f)),
            Grey = new((0, 0), (0.35f, 0.55f, Ease.Linear)),
        },

        Hint = new("Hint", 1.7f)
        {
            Loops = true,
            Reach = new((0, 0), (0.18f, 0.2f, Ease.Out), (0.34f, 0.03f), (0.5f, 0.2f, Ease.Out), (0.74f, 0)),
            Turn = new((0, 0), (0.1f, 7), (0.26f, -7), (0.42f, 7), (0.58f, -5), (0.74f, 0)),
            Size = new((0, 1), (0.18f, 1.1f), (0.5f, 1.1f), (0.74f, 1)),
            Flash = new((0, 0), (0.18f, 0.28f), (0.5f, 0.2f), (0.74f, 0)),
        },

        Shake = new("Shake", 0.42f)
        {
            Turn = new((0, 0), (0.06f, 9), (0.15f, -8), (0.24f, 5), (0.33f, -3), (0.42f, 0)),
            Squash = new((0, 0), (0.08f, 0.06f), (0.42f, 0)),
        },

        ReduceLayer = new("ReduceLayer", 0.36f)
        {
            CrumbsAt = 0.05f,
            Size = new((0, 1), (0.05f, 1.12f, Ease.Out), (0.36f, 1, Ease.Overshoot)),
            Turn = new((0, 0), (0.07f, -5), (0.16f, 4), (0.26f, -2), (0.36f, 0)),
            Flash = new((0, 0.2f), (0.05f, 0.35f), (0.22f, 0)),
        },

        ToOff = new("ToOff", 0.4f)
        {
            Grey = new((0, 0), (0.4f, 0.85f)),
            Squash = new((0, 0), (0.12f, 0.12f), (0.26f, -0.04f), (0.4f, 0)),
        },

        /// Two bombs in one, until their explosion takes over.
        Merge = new("Merge", 0.32f)
        {
            Size = new((0, 1), (0.12f, 1.3f, Ease.Out), (0.32f, 1.5f)),
            Turn = new((0, 0), (0.06f, 8), (0.12f, -8), (0.18f, 8), (0.24f, -8), (0.32f, 0)),
            Flash = new((0, 0), (0.12f, 0.45f), (0.32f, 0.9f)),
            Opacity = new((0.26f, 1), (0.32f, 0)),
        },

        /// It lights up in the very first frame: that is what answers the player's move. Then it bursts.
        Collect = new("M3VCollect", 0.15f)
        {
            IsFarewell = true,
            CrumbsAt = 0.05f,
            Size = new((0, 1.08f), (0.05f, 1.2f, Ease.Out), (0.13f, 1.45f, Ease.Out)),
            Flash = new((0, 0.35f), (0.05f, 0.5f), (0.1f, 0.9f)),
            Opacity = new((0.05f, 1), (0.13f, 0)),
        },

        /// What flies to its goal has left its cell: only crumbs show where it was.
        Leave = new("M3VLeave", 0.06f)
        {
            IsFarewell = true,
            CrumbsAt = 0,
            Opacity = new((0, 0)),
        },

        Uncover = new("M3VUncover", 0.26f)
        {
            IsFarewell = true,
            CrumbsAt = 0.04f,
            Cover = new((0, 1), (0.04f, 1), (0.26f, 0)),
        },

        CollectFigure = new("M3VCollectFigureItem", 0.2f)
        {
            IsFarewell = true,
            CrumbsAt = 0.02f,
            Gather = new((0, 0), (0.03f, -0.06f, Ease.Out), (0.2f, 1, Ease.In)),
            Size = new((0, 1.08f), (0.05f, 1.15f, Ease.Out), (0.2f, 0.7f)),
            Flash = new((0, 0.35f), (0.2f, 0.8f, Ease.In)),
            Opacity = new((0.16f, 1), (0.2f, 0)),
        };

    public static readonly IReadOnlyList<ItemMotion> All =
        [Idle, Spawn, SpawnBomb, MoveEnd, Cheer, Sigh, Hint, Shake, ReduceLayer, ToOff, Merge, Collect, Leave, Uncover, CollectFigure];
}
