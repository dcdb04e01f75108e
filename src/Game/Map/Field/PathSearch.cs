using Cloudlift.Engine.Collections;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Field;

/// What every search for a way keeps: cells that wait, the nearest first and equal ones in the order in which they came;
/// cells that are done; and from where each was reached. Kept by its finder, and used again.
sealed class PathSearch
{
    readonly StableQueue<MapCell> waiting = new();
    readonly Dictionary<MapCell, (float Cost, MapCell From, bool IsWaiting)> steps = [];
    readonly MapCell[] around = new MapCell[6];
    readonly List<MapCell> targets = [];

    public IReadOnlyList<MapCell> Targets => targets;

    /// False when there is no target to look for.
    public bool Begin(MapCell start, IReadOnlyList<MapCell> wanted, Func<MapCell, bool> field, bool strict)
    {
        waiting.Clear();
        steps.Clear();
        targets.Clear();
        var isAnyInField = wanted.Any(field);
        if (strict && !isAnyInField)
            return false;
        if (isAnyInField)
            targets.AddRange(wanted);
        else
            targets.AddRange(wanted.SelectMany(Vector2IntHelper.GetAdjacentXY).Where(field));
        steps[start] = (0, start, true);
        waiting.Enqueue(start, 0);
        return targets.Count > 0;
    }

    public bool TryTake(out MapCell cell)
    {
        if (!waiting.TryDequeue(out cell))
            return false;
        steps[cell] = steps[cell] with { IsWaiting = false };
        return true;
    }

    public float CostOf(MapCell cell) => steps[cell].Cost;
    public MapCell Before(MapCell cell) => steps[cell].From;

    /// Those in the field that are not done yet.
    public ReadOnlySpan<MapCell> Around(MapCell cell, Func<MapCell, bool> field)
    {
        Vector2IntHelper.GetAdjacentXYNonAlloc(cell, around);
        var count = 0;
        foreach (var next in around)
            if ((!steps.TryGetValue(next, out var known) || known.IsWaiting) && field(next))
                around[count++] = next;
        return around.AsSpan(0, count);
    }

    /// No further way there is looked at.
    public void Close(MapCell cell) => steps[cell] = steps.TryGetValue(cell, out var known) ? known with { IsWaiting = false } : (float.MaxValue, cell, false);

    /// A cell that waits already keeps its place, and takes a cheaper way.
    public void Offer(MapCell cell, MapCell from, float cost, float penalty = 0)
    {
        if (!steps.TryGetValue(cell, out var known))
            waiting.Enqueue(cell, cost + ToNearestTarget(cell) + penalty);
        else if (known.Cost <= cost)
            return;
        steps[cell] = (cost, from, true);
    }

    float ToNearestTarget(MapCell cell)
    {
        var nearest = float.MaxValue;
        foreach (var target in targets)
            nearest = Math.Min(nearest, Vector2IntHelper.Distance(cell, target));
        return nearest;
    }
}
