using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Shows new carpet when its time has come. It rolls out of the carpet beside it, cell by cell.
public sealed class CarpetAnimationSpawnSystem : BoardSystem
{
    static readonly Cell[] Sides = [Cell.Left, Cell.Right, Cell.Down, Cell.Up];

    /// Seconds from one cell to the next.
    const float Step = 0.07f;

    readonly Dictionary<Cell, float> starts = [];
    readonly List<Entity> due = [];
    readonly List<(Entity Place, Cell From, float Start)> next = [];
    Query waiting = null!;

    protected override void Created()
    {
        RequireMainLoop();
        waiting = Require<FieldPlaceComponent, CarpetComponent, CarpetSpawnDelayComponent>();
    }

    protected override void Update(float delta)
    {
        due.Clear();
        foreach (var place in waiting)
            if ((World.Get<CarpetSpawnDelayComponent>(place).Value -= delta) <= 0)
                due.Add(place);
        while (due.Count > 0)
            ShowNext();
    }

    /// All that lie beside carpet which is there already. If none does, one in their middle begins.
    void ShowNext()
    {
        next.Clear();
        foreach (var place in due)
            if (FindSource(CellOf(place)) is var (from, start))
                next.Add((place, from, start));
        if (next.Count == 0)
            next.Add((FindMiddle(), Cell.Zero, Board.Now));
        foreach (var (place, from, start) in next)
        {
            due.Remove(place);
            World.Remove<CarpetSpawnDelayComponent>(place);
            starts[CellOf(place)] = start;
            CarpetHelper.Show(Board, place)?.RollOut(from, start - Board.Now);
            Sounds.Invoke(M3SoundEvent.CreateCarpet);
        }
    }

    Entity FindMiddle()
    {
        var sum = Cell.Zero;
        foreach (var place in due)
            sum += CellOf(place);
        var middle = due[0];
        foreach (var place in due)
            if (Cell.Distance(CellOf(place) * due.Count, sum) < Cell.Distance(CellOf(middle) * due.Count, sum))
                middle = place;
        return middle;
    }

    /// The latest carpet beside the cell: what has come along a line goes on along it.
    (Cell From, float Start)? FindSource(Cell cell)
    {
        (Cell, float)? source = null;
        var latest = float.NegativeInfinity;
        foreach (var side in Sides)
        {
            var place = Board.Places[cell + side];
            if (!World.Has<CarpetComponent>(place) || World.Has<CarpetSpawnDelayComponent>(place))
                continue;
            var start = starts.GetValueOrDefault(cell + side, float.MinValue);
            if (start > latest)
                (latest, source) = (start, (side, Math.Max(Board.Now, start + Step)));
        }
        return source;
    }

    Cell CellOf(Entity place) => World.Get<PositionComponent>(place).Position;
}
