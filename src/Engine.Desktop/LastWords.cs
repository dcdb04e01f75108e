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

    /// The system names what a library misses: version `GLIBC_2.35' not found.
    [GeneratedRegex(@"GLIBC_([\d.]+)' not found")]
    private static partial Regex NewerSystem { get; }

    [LibraryImport("user32", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBox(nint owner, string text, string title, uint look);
}
