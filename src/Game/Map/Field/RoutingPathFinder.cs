/*
 * Searches outward from the start through PathSearch, which keeps queue, costs and origins, then
 * walks the origins back from the first target taken; each search clears that shared state, so one
 * finder can't run two at once.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Field;

/// Finds ways to be drawn: no longer than so many steps, and without the start.
public sealed class RoutingPathFinder : ICellPathFinder
{
    readonly PathSearch search = new();

    public Queue<MapCell>? GetPath(MapCell start, IReadOnlyList<MapCell> targets, Func<MapCell, bool> field, int maxSteps, bool strict, bool simpleMode = false)
    {
        if (!targets.Any(target => Vector2IntHelper.Distance(start, target) < maxSteps) || !search.Begin(start, targets, field, strict))
            return null;
        var isTooFar = false;
        while (search.TryTake(out var cell))
        {
            // Begin may have put the neighbours of the wanted cells in their place, so its own
            // list counts here.
            if (search.Targets.Contains(cell))
                return Way(start, cell);
            // The limit itself is already too far: with maxSteps 5, a cost of 4 is offered and 5
            // is closed.
            foreach (var next in search.Around(cell, field))
                if (search.CostOf(cell) + Vector2IntHelper.Distance(cell, next) is var cost && cost >= maxSteps)
                {
                    search.Close(next);
                    isTooFar = true;
                }
                else
                    search.Offer(next, cell, cost);
        }
        if (isTooFar)
            Log.Info($"[PathFinder] Maximum path limit reached: {maxSteps} steps");
        return null;
    }

    Queue<MapCell> Way(MapCell start, MapCell cell)
    {
        List<MapCell> way = [cell];
        // The start is its own origin, so a start that is a target yields just that cell.
        while (search.Before(way[^1]) is var before && before != start)
            way.Add(before);
        way.Reverse();
        return new(way);
    }
}
