using System.Runtime.InteropServices;

namespace Cloudlift.Engine.Desktop;

/// Linux keeps freed memory for the next time. Decoding an atlas takes some twenty megabytes for a moment,
/// on several threads at once, and all of it would stay.
static partial class NativeMemory
{
    const int LargestKeptBlock = -3;

    public static void GiveBackLargeBlocks()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try { _ = SetOption(LargestKeptBlock, 1 << 20); }
        catch (EntryPointNotFoundException) { } // Not every Linux has this library; those that lack it keep less.
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
