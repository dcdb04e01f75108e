using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Answers whether a wall stands in the way. A wall that is destroyed in one frame stops blocking in the next.
public sealed class WallInfoSystem : BoardSystem
{
    readonly HashSet<Cell> leftOf = [], below = [];
    Query wallsQuery = null!;
    int seen = -1;

    /// Whether a step of one cell is blocked. Other steps never are.
    public bool WallBlocksLine(Cell from, Cell direction) => direction switch
    {
        (-1, 0) => leftOf.Contains(from),
        (1, 0) => leftOf.Contains(from + Cell.Right),
        (0, -1) => below.Contains(from),
        (0, 1) => below.Contains(from + Cell.Up),
        _ => false,
    };

    /// Whether something that falls in a direction can't slide to the diagonal neighbour:
    /// a line of two walls lies across its way, or a corner at either end.
    public bool WallBlockDiagonal(Cell from, Cell target, Cell direction)
    {
        if (leftOf.Count == 0 && below.Count == 0)
            return false;
        var fall = new Cell(Math.Sign(direction.X), Math.Sign(direction.Y));
        var side = target - from - fall;
        if (Cell.Distance(fall, Cell.Zero) != 1)
            return false;
        var underFrom = WallBlocksLine(from, fall);
        var overTarget = WallBlocksLine(target, -fall);
        if (underFrom && overTarget)
            return true;
        var besideFrom = WallBlocksLine(from, side);
        var besideTarget = WallBlocksLine(target, -side);
        return (besideFrom && besideTarget) || (underFrom && besideFrom) || (overTarget && besideTarget);
    }

    /// Matches hurt the walls around them: the cell must be one of the two that the wall parts.
    public static bool WallDamagedByMatching(in WallComponent wall, Cell matched)
    {
        var (a, b) = WallsHelper.GetNeighbors(wall);
        return matched == a || matched == b;
    }

    // Not declared as a need: the system must also notice that the last wall is gone.
    protected override void Created() => wallsQuery = World.Query<PositionComponent, WallComponent, LayerComponent>();

    protected override void Update(float delta)
    {
        if (seen == wallsQuery.Version)
            return;
        seen = wallsQuery.Version;
        leftOf.Clear();
        below.Clear();
        foreach (var entity in wallsQuery)
        {
            var wall = World.Get<WallComponent>(entity);
            (wall.IsVertical ? leftOf : below).Add(wall.StartPosition);
        }
    }
}
