using System.Diagnostics;
using Cloudlift.Game.Match3;

namespace Cloudlift.Benchmarks;

/// Two colour bombs clear a board of 9 x 9, again and again. Wanted: at most 1 ms of rules in the busiest frame,
/// and no memory kept over 100 explosions.
static class DoubleRainbow
{
    const int Explosions = 100, WarmUp = 100;

    public static void Run()
    {
        var board = BoardPlay.Start();
        var player = new M3TestAdapter(board);
        var busiest = new double[Explosions];
        for (var i = -WarmUp; i < 0; i++)
            Explode(board, player);
        var (memory, entities) = (GC.GetTotalMemory(forceFullCollection: true), board.World.EntityCount);
        for (var i = 0; i < Explosions; i++)
            busiest[i] = Explode(board, player);
        var (grown, more) = (GC.GetTotalMemory(forceFullCollection: true) - memory, board.World.EntityCount - entities);
        Array.Sort(busiest);
        Console.WriteLine($"{"the busiest frame of two colour bombs",-56} median {busiest[Explosions / 2],9:0.0000} ms   p95 {busiest[Explosions * 95 / 100],9:0.0000} ms   worst {busiest[^1],9:0.0000} ms");
        Console.WriteLine($"after {Explosions} of them: {grown:N0} bytes and {more:N0} entities more");
        GC.KeepAlive(board);
    }

    /// Returns the milliseconds of the busiest frame, from the swap to the next rest.
    static double Explode(Board board, M3TestAdapter player)
    {
        player.PutItem(VisualTags.Rainbow, new(4, 4));
        player.PutItem(VisualTags.Rainbow, new(5, 4));
        player.MakeSwipe(new(4, 4), Cell.Right);
        var idle = board.World.Query<IdleComponent>();
        var busiest = 0.0;
        var explodes = false;
        for (var calm = 0; calm < 30; calm = idle.IsEmpty ? 0 : calm + 1)
        {
            var start = Stopwatch.GetTimestamp();
            board.Update(M3TestAdapter.Frame);
            busiest = Math.Max(busiest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            explodes |= idle.IsEmpty;
        }
        Measure.Expect(explodes, "the bombs don't go off");
        return busiest;
    }
}
