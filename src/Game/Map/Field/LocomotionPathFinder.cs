using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Field;

public static class LocomotionPathFinder
{
    /// The cells to walk over, both ends included; none when there is no way.
    public static List<MapCell>? GetPath(MapCell from, MapCell to, OpenTilesController tiles)
    {
        // Looked for from the far end, so that the steps already lie in walking order.
        var steps = new Dictionary<MapCell, (float Cost, MapCell Next)> { [to] = (0, to) };
        var waiting = new PriorityQueue<MapCell, (float, int)>([(to, default)]);
        var done = new HashSet<MapCell>();
        while (tiles.TileIsOpen(to) && waiting.TryDequeue(out var cell, out _))
        {
            if (cell == from)
            {
                var path = new List<MapCell> { from };
                while (path[^1] != to)
                    path.Add(steps[path[^1]].Next);
                return path;
            }
            done.Add(cell);
            foreach (var next in Vector2IntHelper.GetAdjacentXY(cell))
            {
                if (done.Contains(next) || next != from && !tiles.TileIsOpen(next))
                    continue;
                var cost = steps[cell].Cost + Vector2IntHelper.Distance(cell, next);
                if (!steps.TryGetValue(next, out var known))
                    waiting.Enqueue(next, (cost + Vector2IntHelper.Distance(next, from), steps.Count)); // equal ones leave in the order in which they came
                else if (known.Cost <= cost)
                    continue;
                steps[next] = (cost, cell);
            }
        }
        return null;
    }
}
