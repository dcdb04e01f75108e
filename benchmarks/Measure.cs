using System.Diagnostics;

namespace Cloudlift.Benchmarks;

/// Runs a step many times and prints how long it took, and what it left to the garbage collector.
static class Measure
{
    const int WarmUp = 30;

    /// What isn't there can't be measured.
    public static void Expect(bool isThere, string what)
    {
        if (!isThere)
            throw new InvalidOperationException($"This benchmark measures nothing: {what}");
    }

    public static void Run(string name, Action step, int times = 1000, Action? before = null)
    {
        var milliseconds = new double[times];
        var bytes = 0L;
        for (var i = -Math.Min(WarmUp, times); i < times; i++)
        {
            before?.Invoke();
            var allocated = GC.GetAllocatedBytesForCurrentThread();
            var start = Stopwatch.GetTimestamp();
            step();
            var elapsed = Stopwatch.GetElapsedTime(start);
            if (i < 0)
                continue;
            milliseconds[i] = elapsed.TotalMilliseconds;
            bytes += GC.GetAllocatedBytesForCurrentThread() - allocated;
        }
        Array.Sort(milliseconds);
        Console.WriteLine($"{name,-56} median {milliseconds[times / 2],9:0.0000} ms   p95 {milliseconds[times * 95 / 100],9:0.0000} ms   worst {milliseconds[^1],9:0.0000} ms   {bytes / times,9:N0} bytes");
    }
}
