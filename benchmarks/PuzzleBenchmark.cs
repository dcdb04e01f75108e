/*
 * Compares the frame of one island without its puzzles to the frame with the quilt waiting, then
 * times touches on the quilt. Both games are built by the same method, which differs only in the
 * saved progress and the list of puzzles. The second game stays open, because the touches need its
 * running scene.
 */
using Cloudlift.Engine.Hosting;
using Cloudlift.Game;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Objects;
using Cloudlift.Game.Map.Puzzles;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;

namespace Cloudlift.Benchmarks;

/// Nightlight's quilt. Wanted: at most 0.1 ms for a touch, and a frame with the puzzle at rest no longer than one without it.
static class PuzzleBenchmark
{
    const uint Quilt = 306;

    public static void Run()
    {
        // The game without puzzles is only the baseline, and it is gone before the next one is
        // built.
        Frame(withPuzzles: false).Dispose();
        using var game = Frame(withPuzzles: true);
        var puzzle = game.Stage.SceneContainer.Get<ObjectsController>().Each(MapItemType.QuestItem).First(thing => thing.LibId == Quilt).Get<BasePuzzleController>()!;
        Measure.Expect(puzzle.IsActive, "the quilt doesn't wait for a touch");
        var steps = puzzle.Parts[1].Steps;
        // Half a second of game time passes before each touch, outside the timed part.
        Measure.Run("A touch", () => puzzle.Parts[1].ClickHandler(), 1_000, before: () => game.Run(0.5f));
        // The 30 warm-up touches count as well, so 1,030 are made and at least 1,000 of them must
        // have moved the part on.
        Measure.Expect(puzzle.Parts[1].Steps >= steps + 1_000, "touches do nothing");
    }

    static HeadlessHost Frame(bool withPuzzles)
    {
        var game = new HeadlessHost();
        GameInstaller.Install(game.Stage);
        var settings = Island.Read(game, "Nightlight");
        game.Stage.Container.Get<IGameLevel>().GoToLevel(settings.GameLevel);
        // The progress has to be stored before the scene opens, so that the island comes up with
        // the puzzle already begun.
        if (withPuzzles)
            Begin(game, settings);
        game.Open(Island.Scene(withPuzzles ? settings : settings with { Puzzles = [] }));
        Island.Settle(game);
        Measure.Run(withPuzzles ? "A frame with the quilt waiting for a touch" : "A frame without puzzles", () => game.Step(), 3_000);
        return game;
    }

    /// The player has come to it before, and goes on.
    static void Begin(HeadlessHost game, GameLevelSettings island)
    {
        var puzzle = island.Puzzles.First(puzzle => puzzle.Thing == Quilt);
        // The thing has two numbers: Quilt is its number in the library, this is the one of its
        // place on the island. The saved puzzle goes by the place, the state below by the library.
        var id = island.MapObjects.First(place => place.QuestItem == Quilt).Id;
        var things = game.Stage.Container.Get<IAllMapObjectsInternal>().GetMapObjectInternal(MapItemType.QuestItem)!;
        things.CheckIn(new(id, island.GameLevel), Quilt);
        things.SetStateByLibId(Quilt, puzzle.State);
        var saved = new PuzzleId(island.GameLevel, id);
        game.Stage.Container.Get<IPuzzle>().UpdateState(saved, new(saved, isActive: true)
            { Parts = [.. puzzle.Parts.Select(part => new PuzzlePartData { PartState = PuzzleState.Active, IconState = part.First })] });
    }
}
