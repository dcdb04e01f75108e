using System.Numerics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// What flies over the board to a cell or to the bonus bar.
public enum BolideKind
{
    /// From a gift box to a cell.
    Gift,
    /// From a wheel to a cell.
    Vase,
    /// From a flower bed to a cell.
    Flower,
    /// From a bomb to the bonus bar.
    Energy,
    /// From the bonus bar to a cell.
    Reward,
    /// From the middle of what is seen to a cell.
    Booster,
    /// From the counter of the moves to a cell.
    Move,
}

/// A flying thing. DeliverySystem sends those that go to a cell.
public sealed class BolideFlight : Flight
{
    // Seconds; the old item of the cell goes meanwhile.
    const float Landing = 0.1f;

    /// World units a second, and how long a flight takes at least and at most.
    static (float Speed, float Min, float Max) Pace(BolideKind kind) => kind switch
    {
        BolideKind.Flower => (10, 0.1f, 2),
        BolideKind.Booster => (8, 0.3f, 0.7f),
        BolideKind.Move => (8, 0.3f, 0.45f),
        _ => (8, 0.3f, 1),
    };

    readonly World world;
    readonly Entity energy;

    /// <param name="energy">gets ABFlyPointReachedComponent at the bar</param>
    internal BolideFlight(Board board, BolideKind kind, Cell from, Cell to, VisualTags carried, Entity energy = default)
    {
        world = board.World;
        this.energy = energy;
        Kind = kind;
        Carried = carried;
        Target = to;
        // A vase leaves from the middle of its wheel, which covers four cells.
        Start = board.Positions.GetCellCenterPosition(from) + (kind == BolideKind.Vase ? board.Positions.CellSize * 0.5f : default);
        End = board.Positions.GetCellCenterPosition(to);
        var (speed, min, max) = Pace(kind);
        // Where the counters hang is the window's business: flights from and to them always take the same time. Boosters arrive together.
        Duration = kind is BolideKind.Energy or BolideKind.Reward or BolideKind.Booster or BolideKind.Move
            ? max : Math.Clamp(Vector2.Distance(Start, End) / speed, min, max);
    }

    public BolideKind Kind { get; }
    /// What the target turns into, for the picture.
    public VisualTags Carried { get; }
    public Cell Target { get; }
    /// In the world. For Energy only the start counts, for Reward and Move only the end: the other side is a counter.
    public Vector2 Start { get; }
    public Vector2 End { get; }

    /// For at least one update before it is over.
    public bool IsLanding { get; private set; }

    protected override void Moved()
    {
        IsOver = IsLanding && Elapsed >= Duration;
        IsLanding = Elapsed >= Duration - Landing;
        if (IsOver && Kind == BolideKind.Energy)
            world.Add<ABFlyPointReachedComponent>(energy);
    }
}

public static class BolideFlights
{
    /// Something for a cell; use DeliverySystem, which also keeps the cell for it.
    internal static BolideFlight CreateBolide(this BoardFlights flights, BolideKind kind, Cell from, Cell to, VisualTags carried) =>
        flights.Start(new BolideFlight(flights.Board, kind, from, to, carried));

    /// Only shown: the board itself puts the booster there.
    public static BolideFlight CreateBooster(this BoardFlights flights, Cell to, VisualTags carried) =>
        flights.CreateBolide(BolideKind.Booster, flights.Board.Positions.GetTile(flights.Board.Camera.Position), to, carried);

    /// Only shown: the move becomes a bomb where it lands.
    internal static BolideFlight CreateMove(this BoardFlights flights, Cell to, VisualTags carried) => flights.CreateBolide(BolideKind.Move, to, to, carried);

    /// Energy on its way to the bonus bar; its entity gets ABFlyPointReachedComponent there.
    public static void CreateAccumBolide(this BoardFlights flights, Entity entity, Cell from) =>
        flights.Start(new BolideFlight(flights.Board, BolideKind.Energy, from, from, VisualTags.None, entity));
}
