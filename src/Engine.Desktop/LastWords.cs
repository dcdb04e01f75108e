using System.Runtime.InteropServices;
using System.Text.RegularExpressions;

namespace Cloudlift.Engine.Desktop;

/// What the program says when there is no game. Whoever starts it with a double click on Windows sees no console: there it is said in a box.
public static partial class LastWords
{
    const uint ErrorSign = 0x10, InformationSign = 0x40;

    /// <param name="wasAsked">nothing is wrong</param>
    public static void Say(string text, bool wasAsked = false)
    {
        (wasAsked ? Console.Out : Console.Error).WriteLine(text);
        if (OperatingSystem.IsWindows())
            _ = MessageBox(0, text, "Cloudlift", wasAsked ? InformationSign : ErrorSign);
    }

    /// For what whoever plays can do something about; null for a fault of the game.
    public static string? About(Exception failure) => failure switch
    {
        WindowException or DirectoryNotFoundException => failure.Message,
        DllNotFoundException or BadImageFormatException when NewerSystem.Match(failure.Message) is { Success: true, Groups: [_, var version] } =>
            $"This Linux is too old for the game: it needs one with glibc {version} or later, such as Debian 12, Ubuntu 22.04 or Fedora 36.",
        DllNotFoundException or BadImageFormatException =>
            $"A part of the game is missing or damaged. Please unpack the whole game again, into a new folder.{Environment.NewLine}{failure.Message.Split('\n')[0]}",
        // Who first asks for a library is often a type that is being made ready.
        { InnerException: { } cause } => About(cause),
        _ => null,
    };

    /// What hinders a window, out of what the window library complained about while it tried to open one.
    public static string WhyNoWindow(string complaints)
    {
        var display = Environment.GetEnvironmentVariable("DISPLAY");
        var isX11 = complaints.Contains("X11: ");
        var reason = isX11 && complaints.Contains("Xlib") ? "The game needs the library X11: please install it (on Debian: apt install libx11-6)."
            : isX11 && string.IsNullOrEmpty(display) ? "There is no display to open a window on. Please start the game from a desktop with X11 or XWayland."
            : isX11 ? $"The display {display} doesn't let the game open a window. Please start it as the user who is logged in there."
            : "No window can be opened. The game needs a graphics driver with OpenGL 3.3 or later: please install or update it"
                + (OperatingSystem.IsLinux() ? " (on Debian: apt install libgl1 libgl1-mesa-dri)." : ".");
        return $"{reason}{Environment.NewLine}{complaints}";
    }

    /// The system names what a library misses: version `GLIBC_2.35' not found.
    [GeneratedRegex(@"GLIBC_([\d.]+)' not found")]
    private static partial Regex NewerSystem { get; }

    [LibraryImport("user32", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBox(nint owner, string text, string title, uint look);
}
