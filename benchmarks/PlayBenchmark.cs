/*
 * Times single updates of one 9 x 9 board in three states: at rest, searching for a move, and in a
 * cascade. The three measurements share the board, so each starts from what the one before it
 * left. What brings the board into the wanted state runs in the untimed "before" step.
 */
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Chance;
using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Benchmarks;

/// A frame of a plain 9 x 9 level with all systems. Wanted: at most 0.1 ms at rest, without a byte allocated,
/// 0.25 ms in a cascade, and 2 ms in the frame that looks for a possible move.
static class PlayBenchmark
{
    public static void Run()
    {
        var board = NewBoard();
        Measure.Run("A frame at rest", () => board.Update(M3TestAdapter.Frame), times: 20_000);

        // The query is built once and used again before each timed frame. Destroying what it
        // matches removes the pending check and the hint countdown, so the next update has to
        // start looking again.
        var looking = board.World.Query(Match.AnyOf(ComponentType.Of<NeedMoveCheck>(), ComponentType.Of<HintCountdownComponent>()));
        Measure.Run("The frame that looks for a move", () => board.Update(M3TestAdapter.Frame), times: 2_000, before: () => board.World.Destroy(looking));

        var busy = board.World.Query<ActiveComponent>();
        Measure.Run("A frame of a cascade", () => board.Update(M3TestAdapter.Frame), times: 20_000, before: () =>
        {
            // While a cascade still runs, this does nothing and the next frame of it is timed.
            // Once no entity is active, moves are played until one is, and those frames aren't
            // timed.
            while (busy.IsEmpty)
                MakeMove(board);
        });
    }

    static Board NewBoard()
    {
        var random = new RandomHelper();
        // A fixed seed, so that two runs of the benchmark start from the same random sequence.
        random.Restart(1);
        var board = new Board(TuningFile.Read(Folder.Content()), random);
        // Row by row from the index: i = 13 gives X = 4, Y = 1. The emitters below sit at Y = 9,
        // just past the last row, 8.
        var cells = Enumerable.Range(0, 81).Select(i => (X: i % 9, Y: i / 9)).ToArray();
        new M3TestAdapter(board).Load(new LevelXml
        {
            LevelMoves = int.MaxValue,
            TileMapInfoScheme = { SizeX = 1, SizeY = 1 },
            LevelGoals = { new() { ItemType = VisualTags.RedItem, Count = int.MaxValue } },
            LevelTiles = [.. cells.Select(c => new TileInfoScheme { Pos2IntX = c.X, Pos2IntY = c.Y })],
            LevelCommonEmitters = [.. Enumerable.Range(1, 5).Select(i => new EmitterItemScheme { ItemType = (VisualTags)i, Amount = 100 })],
            LevelEmitters = [.. Enumerable.Range(0, 9).Select(x => new EmitterScheme { PosX = x, PosY = 9 })],
            LevelFieldItems = [.. cells.Select(c => new FieldComponentScheme { ItemType = VisualTags.RandomColorItem, PosX = c.X, PosY = c.Y })],
        });
        return board;
    }

    /// Plays the move that the game would hint, as soon as there is one.
    static void MakeMove(Board board)
    {
        var input = board.World.System<InputProcessSystem>();
        foreach (var item in board.World.Query<HasMoveComponent, PositionComponent>())
        {
            // A move with a direction is a swipe. Without one, only a bomb is clicked and other
            // items are passed over. If nothing has a move yet, the update below still brings the
            // board one frame further.
            var (cell, direction) = (board.World.Get<PositionComponent>(item).Position, board.World.Get<HasMoveComponent>(item).SwipeDirection);
            if (direction != Cell.Zero)
                input.AddSwipe(cell, direction);
            else if (board.World.Has<BombTypeComponent>(item))
                input.AddClick(cell);
        }
        board.Update(M3TestAdapter.Frame);
    }
}
