using System.Runtime.InteropServices;

namespace Cloudlift.Engine.Desktop;

/// Linux keeps freed memory for the next time. Decoding an atlas takes some twenty megabytes for a moment,
/// on several threads at once, and all of it would stay. So would the holes that pictures leave between smaller things.
static partial class NativeMemory
{
    const int LargestKeptBlock = -3, KeptAtEnd = -1;

    /// But what each frame needs for a moment stays, or the system would have to find and clear it again sixty times a second.
    public static void GiveBackLargeBlocks()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            _ = SetOption(LargestKeptBlock, 1 << 17);
            _ = SetOption(KeptAtEnd, 4 << 20);
        }
        catch (EntryPointNotFoundException) { } // Not every Linux has this library; those that lack it keep less.
    }

    /// What was freed in between, too. Takes a millisecond where little was, and up to ten after a whole scene.
    public static void GiveBackFreed()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try { _ = Trim(0); }
        catch (EntryPointNotFoundException) { }
    }

    /// The driver's, which is there again when one more shader comes. Only for the thread that draws.
    public static void GiveBackShaderCompiler()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try { ReleaseShaderCompiler(); }
        catch (Exception missing) when (missing is DllNotFoundException or EntryPointNotFoundException) { }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint keep);

    [LibraryImport("libGL.so.1", EntryPoint = "glReleaseShaderCompiler")]
    private static partial void ReleaseShaderCompiler();
}
