using System.Diagnostics;

namespace Cloudlift.Game.Tests;

/// A game in a process of its own that comes to a sudden end.
static class KilledGame
{
    /// <param name="milliseconds">for which it has played</param>
    /// <param name="meanwhile">happens while it plays</param>
    /// <param name="arguments">what it plays: see KilledPlayer</param>
    public static void Run(SaveFolder save, int milliseconds, bool isKilledWhileItStarts = false, Action? meanwhile = null, params string[] arguments)
    {
        using var player = Process.Start(new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, "KilledPlayer.dll"), save.Data.Root, .. arguments])
        {
            RedirectStandardOutput = true,
        })!;
        if (!isKilledWhileItStarts)
            Assert.Equal("playing", player.StandardOutput.ReadLine());
        Thread.Sleep(milliseconds);
        meanwhile?.Invoke();
        player.Kill();
        player.WaitForExit();
    }
}
