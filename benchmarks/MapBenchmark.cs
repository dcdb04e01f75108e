using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Hosting;
using Cloudlift.Engine.Scene;
using Cloudlift.Game;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Npcs;

namespace Cloudlift.Benchmarks;

/// Kettle Rock with all its clouds gone, 300 things and 40 people. Wanted: a frame of at most 2 ms without drawing and 80 draw calls,
/// and not a byte allocated at rest; at most 0.7 s until it stands, and 1 ms for a way across 60 x 60 cells.
static class MapBenchmark
{
    const int Things = 300, People = 40;

    public static void Run()
    {
        using var game = new HeadlessHost();
        GameInstaller.Install(game.Stage);
        var renderer = new Renderer(game.Stage, new Nowhere());
        var settings = Crowded(Island.Read(game, "Kettle"));
        Measure.Run("An island until it stands", () => game.Open(Island.Scene(settings)), times: 10, before: () => game.Run(0.1f));

        var clouds = game.Stage.SceneContainer.Get<CloudTilemapController>();
        clouds.OpenClouds(clouds.Regions.SelectMany(region => region.Cells));
        var open = settings.WalkableCells.Where(game.Stage.SceneContainer.Get<OpenTilesController>().TileIsOpen).ToArray();
        for (var i = 0; i < People; i++)
        {
            var npc = new NpcVisual($"Guest{i}", i % 2 == 0 ? "rosa" : "nia");
            game.Stage.Place(new SceneObject("Guest", npc));
            npc.MoveImmediately(ExplorationTilePosition.CellCenterToWorld(open[i * 7 % open.Length]), NpcLayer.Important);
        }
        Island.Settle(game);
        Measure.Run("A frame at rest", () => game.Step(), 3_000);
        renderer.Refresh();
        game.Step();
        Console.WriteLine($"{renderer.LastFrame.Commands} draw calls, {renderer.LastFrame.Triangles:N0} triangles");

        var finder = new LocomotionPathFinder(LocomotionPathFinderSettings.Default);
        Measure.Run("A way across 60 x 60 cells", () => finder.GetPath(new(0, 0), [new(59, 59)], cell => (uint)cell.X < 60 && (uint)cell.Y < 60 && (cell.X + cell.Y) % 7 != 3, simpleMode: true), 1_000);
    }

    static GameLevelSettings Crowded(GameLevelSettings settings)
    {
        // From the back: where one lands there has to be room to walk.
        var free = settings.WalkableCells.Except(settings.MapObjects.Select(place => place.At)).Except(settings.EntryPoints.Values.Select(point => point.At)).OrderByDescending(cell => cell.Y).ToArray();
        return settings with { MapObjects = [.. settings.MapObjects, .. free.Take(Things - settings.MapObjects.Length).Select((cell, i) => new GameLevelSettings.MapObjectPlace(1000 + i, cell, SimpleItem: 501 + (uint)i % 3))] };
    }
}
