using System.Runtime.InteropServices;

namespace Cloudlift.Engine.Desktop;

/// Why there is no game. Whoever starts it with a double click on Windows sees no console: there it is said in a box.
public static partial class LastWords
{
    const uint ErrorSign = 0x10;

    public static void Say(string text)
    {
        Console.Error.WriteLine(text);
        if (OperatingSystem.IsWindows())
            _ = MessageBox(0, text, "Cloudlift", ErrorSign);
    }

    [LibraryImport("user32", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBox(nint owner, string text, string title, uint look);
}
