using Cloudlift.Engine.Collections;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Field;

/// What lies between a goal that nobody can walk to and the ground where one can.
public static class PathToUnlockTile
{
    const float TooDear = 10_000, DiagonalPenalty = 0.1f;

    /// From next to the goal to the last cell that is still to be cleared; none when nothing leads to open ground.
    /// The weight is the cost of a cell: beyond 10,000 nobody goes there.
    public static Queue<MapCell>? GetPath(MapCell start, MapCell target, Func<MapCell, bool> field,
        Func<MapCell, bool> isTileUnlocked, Func<MapCell, float> weight)
    {
        if (!field(target))
            Log.Error($"PathToUnlockTile, target ({target.X}, {target.Y}) out of field");
        var reachable = new StableQueue<MapCell>();
        reachable.Enqueue(start, 0);
        var waiting = new HashSet<MapCell> { start };
        var closed = new HashSet<MapCell>();
        var cost = new Dictionary<MapCell, float> { [start] = 0 };
        var before = new Dictionary<MapCell, (int Step, MapCell Cell)> { [start] = (0, start) };
        var (best, nearest, unlocked) = (default(MapCell), int.MaxValue, 0);
        while (reachable.TryDequeue(out var cell))
        {
            waiting.Remove(cell);
            if (isTileUnlocked(cell))
            {
                unlocked++;
                if (Vector2IntHelper.CellDistance(target, cell) is var away && away < nearest)
                    (best, nearest) = (cell, away);
            }
            if (cell == target || unlocked == 2)
                return BuildPath(cell == target ? cell : best, start, before, isTileUnlocked);
            closed.Add(cell);
            foreach (var next in Vector2IntHelper.GetAdjacentXY(cell))
            {
                if (closed.Contains(next) || !field(next))
                    continue;
                var sum = cost[cell] + weight(next) + (next.X != cell.X && next.Y != cell.Y ? DiagonalPenalty : 0);
                if (sum > TooDear)
                    continue;
                var step = Vector2IntHelper.CellDistance(next, cell);
                if (waiting.Add(next))
                {
                    cost[next] = sum;
                    before[next] = (step, cell);
                    reachable.Enqueue(next, sum + step);
                }
                else if (step < before[next].Step) // its cost and its turn stay as they were
                    before[next] = (step, cell);
            }
        }
        return null;
    }

    /// The open cells at its far end are left out: there one can walk.
    static Queue<MapCell> BuildPath(MapCell end, MapCell start, Dictionary<MapCell, (int Step, MapCell Cell)> before, Func<MapCell, bool> isTileUnlocked)
    {
        List<MapCell> way = [];
        var isLeading = true;
        for (var cell = end; ; cell = before[cell].Cell)
        {
            if (!isLeading || !isTileUnlocked(cell))
            {
                way.Add(cell);
                isLeading = false;
            }
            if (before[cell].Cell == start)
                break;
        }
        way.Reverse();
        return new(way);
    }
}
