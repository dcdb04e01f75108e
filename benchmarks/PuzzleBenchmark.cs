using Cloudlift.Engine.Hosting;
using Cloudlift.Game;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Objects;
using Cloudlift.Game.Map.Puzzles;
using Cloudlift.Game.Model;

namespace Cloudlift.Benchmarks;

/// Nightlight's quilt. Wanted: at most 0.1 ms for a touch, and a frame with the puzzle at rest no longer than one without it.
static class PuzzleBenchmark
{
    public static void Run()
    {
        Frame(withPuzzles: false);
        using var game = Frame(withPuzzles: true);
        var puzzle = game.Stage.SceneContainer.Get<ObjectsController>().Each(MapItemType.QuestItem).First(thing => thing.LibId == 306).Get<BasePuzzleController>()!;
        foreach (var part in puzzle.Parts)
            part.Activate();
        Measure.Run("A touch", () => puzzle.Parts[1].ClickHandler(), 1_000);
    }

    static HeadlessHost Frame(bool withPuzzles)
    {
        var game = new HeadlessHost();
        GameInstaller.Install(game.Stage);
        var settings = Island.Read(game, "Nightlight");
        game.Stage.Container.Get<IGameLevel>().GoToLevel(settings.GameLevel);
        game.Open(Island.Scene(withPuzzles ? settings : settings with { Puzzles = [] }));
        Island.Settle(game);
        Measure.Run(withPuzzles ? "A frame with five puzzles at rest" : "A frame without puzzles", () => game.Step(), 3_000);
        return game;
    }
}
