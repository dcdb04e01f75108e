/*
 * Measures what a board's Update costs at rest, while it searches or matches, and in a cascade.
 * Start generates a level and Obstacles reads one from the content folder; both kinds end in Load,
 * which seeds the random numbers alike. Run lets a board settle for 600 frames before measuring it
 * at rest, and calls Cascade last on the same boards, because that makes moves on them.
 */
using System.Diagnostics;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Chance;
using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Benchmarks;

/// Frames of a board of 9 x 9 with all its systems. Wanted: at most 0.1 ms at rest, without a byte allocated,
/// 0.25 ms in a cascade, and 2 ms when a possible move is looked for.
static class BoardPlay
{
    const float Frame = M3TestAdapter.Frame;

    public static void Run()
    {
        var board = Start();
        for (var i = 0; i < 600; i++)
            board.Update(Frame);
        Measure.Run("a frame at rest", () => board.Update(Frame), 10_000);

        // Whatever carries either component is destroyed ahead of the measured frame, which sets
        // the board looking for a move again; the destruction itself belongs to the before step,
        // not to the measured action.
        var search = board.World.Query(Match.AnyOf(ComponentType.Of<NeedMoveCheck>(), ComponentType.Of<HintCountdownComponent>()));
        Measure.Run("the same while a possible move is looked for", () => board.Update(Frame), 10_000, before: () => board.World.Destroy(search));

        // Some obstacles keep all items ready.
        var items = board.World.Query<FieldItemComponent, PositionComponent>();
        Measure.Run("the same while every item is looked at for matches", () => board.Update(Frame), 10_000, before: () =>
        {
            foreach (var item in items)
                board.World.Add<ItemReadyForMatchingComponent>(item);
        });

        // Two rows that nothing can fall into are looked at in every frame.
        var shut = Start(boxesAt: 2);
        for (var i = 0; i < 600; i++)
            shut.Update(Frame);
        Measure.Run("a frame at rest above empty places", () => shut.Update(Frame), 10_000);

        var obstacles = Load(Obstacles());
        for (var i = 0; i < 600; i++)
            obstacles.Update(Frame);
        Measure.Run("a frame at rest among obstacles of all kinds", () => obstacles.Update(Frame), 10_000);

        Cascade("a frame of a cascade", board);
        Cascade("a frame of a cascade among obstacles of all kinds", obstacles);
        Busiest("the busiest frames among obstacles of all kinds");
    }

    static void Cascade(string name, Board board)
    {
        var (busy, player) = (board.World.Query<ActiveComponent>(), new M3TestAdapter(board));
        // The before step makes hinted moves and runs frames until something is active, so the
        // measured frame doesn't start on a resting board. A board on which no move gets anything
        // going would keep this loop running for ever.
        Measure.Run(name, () => board.Update(Frame), 20_000, before: () =>
        {
            while (busy.IsEmpty)
            {
                player.MakeHintedMove();
                board.Update(Frame);
            }
        });
    }

    /// Plays the same game several times: what else the machine did never hits the same frame each time.
    static void Busiest(string name)
    {
        const int Games = 7, Frames = 6_000;
        var best = new double[Frames];
        // Starts at the largest value because the lowest time is kept; zeros would survive each
        // Math.Min.
        Array.Fill(best, double.MaxValue);
        for (var game = 0; game < Games; game++)
        {
            // A new board with the same level and seed, so that frame n can be compared with frame
            // n of the other games.
            var board = Load(Obstacles());
            var (busy, player) = (board.World.Query<ActiveComponent>(), new M3TestAdapter(board));
            for (var frame = 0; frame < Frames; frame++)
            {
                if (busy.IsEmpty)
                    player.MakeHintedMove();
                // The clock starts after the move is made, so only the update is timed.
                var start = Stopwatch.GetTimestamp();
                board.Update(Frame);
                best[frame] = Math.Min(best[frame], Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            }
        }
        Array.Sort(best);
        // Sorted upwards, 6,000 frames give index 5940 for p99 and 5994 for p99.9, which leaves 59
        // and 5 places above them.
        Console.WriteLine($"{name,-56} p99 {best[Frames * 99 / 100],9:F4} ms   p99.9 {best[Frames * 999 / 1000],7:F4} ms   worst {best[^1],9:F4} ms");
    }

    static LevelXml Obstacles()
    {
        const string File = "levels/tests/every-kind.xml";
        var level = LevelReader.Read(Folder.Content().ReadText(File), File);
        // Neither the moves nor the goals may run out within the thousands of frames that are
        // played.
        level.LevelMoves = int.MaxValue;
        foreach (var goal in level.LevelGoals)
            goal.Count = int.MaxValue;
        return level;
    }

    /// With a row of boxes, what lies beneath them is empty.
    internal static Board Start(int boxesAt = -1)
    {
        var level = new LevelXml { Source = "benchmark", LevelMoves = int.MaxValue, TileMapInfoScheme = { SizeX = 1, SizeY = 1 } };
        level.LevelGoals.Add(new() { ItemType = VisualTags.Cupid, Count = 99 });
        for (var kind = VisualTags.RedItem; kind < VisualTags.VioletItem; kind++)
            level.LevelCommonEmitters.Add(new() { ItemType = kind, Amount = 100 });
        for (var x = 0; x < 9; x++)
        {
            level.LevelEmitters.Add(new() { PosX = x, PosY = 9 });
            for (var y = 0; y < 9; y++)
            {
                level.LevelTiles.Add(new() { Pos2IntX = x, Pos2IntY = y });
                // With boxesAt 2, rows 0 and 1 stay empty, row 2 gets boxes and rows 3 to 8 get
                // colours. With -1 each row passes the test and none equals it, so all 81 places
                // get colours.
                if (y >= boxesAt)
                    level.LevelFieldItems.Add(new() { ItemType = y == boxesAt ? VisualTags.Box : VisualTags.RandomColorItem, PosX = x, PosY = y });
            }
        }
        return Load(level);
    }

    static Board Load(LevelXml level)
    {
        // Restarted before the board receives it, so that boards of the same level begin with the
        // same sequence.
        var random = new RandomHelper();
        random.Restart(1);
        var board = new Board(Rulebook.All, TuningFile.Read(Folder.Content()), random);
        new M3TestAdapter(board).Load(level);
        return board;
    }
}
