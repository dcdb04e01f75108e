using System.Numerics;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Field;

/// How somebody looks to those who look for their way, in world units.
///   PlayerBounds, PlayerPivot  how large they are, and where in it the feet stand
///   OutsiderPenalty            how much they dislike to leave the screen
///   BorderMargin               how far beyond its edge they still count as seen
public readonly record struct LocomotionPathFinderSettings(Vector2 PlayerBounds, Vector2 PlayerPivot, float OutsiderPenalty, float BorderMargin)
{
    public static readonly LocomotionPathFinderSettings Default = new(new(0.8f, 1.3f), new(0.4f, 0.1f), 4, 0.5f);
}

/// Finds ways on foot. Searches from where somebody wants to go to where they are, so that the cells come in walking order.
/// Who is far outside of the view doesn't walk all the way: theirs begins where they come into sight.
public sealed class LocomotionPathFinder(LocomotionPathFinderSettings settings, Func<Rect>? view = null) : ICellPathFinder
{
    public const int MaxSteps = 2050;

    readonly PathSearch search = new();

    public Queue<MapCell>? GetPath(MapCell start, IReadOnlyList<MapCell> targets, Func<MapCell, bool> field,
        int maxSteps = MaxSteps, bool strict = true, bool simpleMode = false)
    {
        if (!search.Begin(start, targets, field, strict))
            return null;
        Rect? screen = simpleMode ? null : view?.Invoke();
        for (var step = 0; search.TryTake(out var cell); step++)
        {
            if (step == maxSteps)
            {
                Log.Info($"[PathFinder] Maximum iterations limit reached: {maxSteps} steps");
                return null;
            }
            if (search.Targets.Contains(cell) || IsOffScreen(cell, screen))
                return Way(cell, start);
            var cost = search.CostOf(cell);
            foreach (var next in search.Around(cell, field))
                search.Offer(next, cell, cost + Vector2IntHelper.Distance(cell, next), IsOffScreen(next, screen) ? settings.OutsiderPenalty : 0);
        }
        return null;
    }

    /// The whole way over open ground, wherever the camera looks; both ends included.
    public static List<MapCell>? GetPath(MapCell from, MapCell to, OpenTilesController tiles) => GetPath(from, [to], tiles, _ => true);

    /// The same to the nearest of these, over what is free.
    public static List<MapCell>? GetPath(MapCell from, IReadOnlyList<MapCell> targets, OpenTilesController tiles, Func<MapCell, bool> isFree) =>
        new LocomotionPathFinder(default).GetPath(from, targets, cell => cell == from || tiles.TileIsOpen(cell) && isFree(cell), simpleMode: true)
            is { } way ? [.. way.Reverse()] : null;

    /// Both ends belong to it, also when they are the same.
    Queue<MapCell> Way(MapCell from, MapCell to)
    {
        var way = new Queue<MapCell>([from]);
        do
        {
            from = search.Before(from);
            way.Enqueue(from);
        }
        while (from != to);
        return way;
    }

    bool IsOffScreen(MapCell cell, Rect? screen) => screen is { } view
        && ScreenSpaceHelper.GetOffsetFromScreenBorder(view, Rect.Around(settings.PlayerPivot, settings.PlayerBounds),
            ExplorationTilePosition.CellCenterToWorld(cell)) < -settings.BorderMargin;
}
