namespace Cloudlift;

/// What the garbage collector will have to clear away.
static class Garbage
{
    /// The least of five tries: the runtime now and then compiles a method anew on this thread, which allocates, too.
    public static long Of(Action work) => Least(() =>
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        work();
        return GC.GetAllocatedBytesForCurrentThread() - before;
    });

    /// How many steps leave some, at the cleanest of five tries.
    public static long Steps(int count, Action step) => Least(() =>
    {
        var dirty = 0;
        for (var i = 0; i < count; i++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            step();
            dirty += GC.GetAllocatedBytesForCurrentThread() > before ? 1 : 0;
        }
        return dirty;
    });

    static long Least(Func<long> measure)
    {
        var least = measure();
        for (var again = 0; again < 4 && least > 0; again++)
            least = Math.Min(least, measure());
        return least;
    }
}
