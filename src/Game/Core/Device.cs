using System.Runtime.InteropServices;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Input;

namespace Cloudlift.Game;

/// What the server is told about the computer. Nothing in it says whose it is.
public sealed class Device(InputState input, Preferences preferences)
{
    const string IdKey = "deviceId";

    public static string GameVersion { get; } = typeof(Device).Assembly.GetName().Version?.ToString(3) ?? "";

    public static string Platform => OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "macOS" : "Linux";

    /// Pixels.
    public int Width => (int)input.ScreenSize.X;
    public int Height => (int)input.ScreenSize.Y;

    /// Megabytes.
    public int Ram => (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    /// The kind of computer: what it calls itself is often its owner's name.
    public string Name => RuntimeInformation.RuntimeIdentifier;

    public string OsVersion => RuntimeInformation.OSDescription;

    /// Drawn by lot at the first question. Removing the game's data makes another one.
    public string Id
    {
        get
        {
            if (preferences.GetText(IdKey) is { Length: > 0 } known)
                return known;
            var id = Guid.NewGuid().ToString("N");
            preferences.Set(IdKey, id);
            preferences.Save();
            return id;
        }
    }
}
