using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Npcs;

/// How somebody gets from one place to another on foot: over open ground, and without zigzags.
/// <param name="isTaken">somebody stands there, to be walked round</param>
public sealed class NpcWay(OpenTilesController openTiles, FootBridges bridges, Stage stage, Func<Vector2, bool> isTaken)
{
    LocomotionPathFinder? pathFinder;

    /// With where they stand. Who is far out of sight comes into it at the edge of the view, but nobody vanishes before one's eyes.
    /// Where no way leads, they are there at once.
    public List<Vector2> Find(Vector2 from, MoveByTilePositionCommand command)
    {
        var own = ExplorationTilePosition.WorldToCell(from);
        var isWhole = command.SimpleMode || Camera.Main(stage)?.WorldRect.Overlaps(NpcFigure.AreaAt(from)) == true;
        pathFinder ??= new(LocomotionPathFinderSettings.Default, () => Camera.Main(stage)?.WorldRect ?? Rect.Around(from, new(1000)));
        if ((Search(cell => cell == command.TilePosition || !isTaken(ExplorationTilePosition.CellCenterToWorld(cell))) ?? Search(_ => true)) is not { } cells)
            return [command.Place];
        var start = cells.Peek() == own ? from : ExplorationTilePosition.CellCenterToWorld(cells.Peek());
        return OverBridges([start, .. cells.Skip(1).SkipLast(1).Select(ExplorationTilePosition.CellCenterToWorld), command.Place], Straighten);

        Queue<MapCell>? Search(Func<MapCell, bool> isFree) => pathFinder.GetPath(command.TilePosition, [own],
            cell => cell == own || openTiles.TileIsOpen(cell) && isFree(cell), simpleMode: isWhole);
    }

    /// From where the way has been closed; none when there is no other.
    public List<Vector2>? FindAgain(Vector2 from, MoveByTilePositionCommand command) => Find(from, command) is { Count: > 1 } way ? way : null;

    /// Over these cells.
    public List<Vector2> Along(IReadOnlyList<MapCell> cells) => OverBridges([.. cells.Select(ExplorationTilePosition.CellCenterToWorld)], Straighten);

    /// The same way, in the middle of the decks that it leads over.
    public List<Vector2> OverBridges(List<Vector2> way) => OverBridges(way, part => part);

    List<Vector2> OverBridges(List<Vector2> way, Func<List<Vector2>, List<Vector2>> straighten)
    {
        if (bridges.FindCrossing(way) is not ({ } from, { } to, { Count: > 0 } deck))
            return straighten(way);
        List<Vector2> before = [.. way.Take(Math.Max(from, 1)), deck[0]], after = [deck[^1], .. way.Skip(to + 1)];
        return [.. straighten(before), .. deck.Skip(1).SkipLast(1), .. after.Count > 1 ? straighten(after) : after];
    }

    List<Vector2> Straighten(List<Vector2> way)
    {
        List<Vector2> straight = [way[0]];
        for (var at = 0; at < way.Count - 1;)
        {
            var next = at + 1;
            while (next + 1 < way.Count && IsOpenBetween(way[at], way[next + 1]))
                next++;
            straight.Add(way[next]);
            at = next;
        }
        return straight;
    }

    bool IsOpenBetween(Vector2 from, Vector2 to)
    {
        const float Step = 0.2f, Beside = 0.22f;
        var way = to - from;
        var beside = Vector2.Normalize(new Vector2(-way.Y, way.X)) * Beside;
        for (var passed = Step; passed < way.Length(); passed += Step)
        {
            var at = from + way * (passed / way.Length());
            if (isTaken(at) || !openTiles.TileIsOpen(ExplorationTilePosition.WorldToCell(at + beside))
                || !openTiles.TileIsOpen(ExplorationTilePosition.WorldToCell(at - beside)))
                return false;
        }
        return true;
    }
}
