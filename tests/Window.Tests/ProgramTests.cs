using System.Diagnostics;

namespace Cloudlift.Window.Tests;

public sealed class ProgramTests : IDisposable
{
    readonly string data = Directory.CreateTempSubdirectory("cloudlift-data-").FullName;

    public void Dispose() => Directory.Delete(data, recursive: true);

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_game_opens_shows_its_first_scene_and_closes_without_a_complaint(bool byItsTitleBar)
    {
        if (!OperatingSystem.IsLinux())
            return; // Only a virtual screen can be looked at.
        using var screen = new VirtualScreen();
        using var game = new Running("Cloudlift", screen.Display, "--data", data);
        for (var watch = Stopwatch.StartNew(); screen.CountColors() < 500; Thread.Sleep(50))
            Assert.True(!game.HasEnded && watch.Elapsed.TotalSeconds < 120, $"Nothing to see.{Environment.NewLine}{game.Errors}");
        if (byItsTitleBar)
        {
            // While it plays it looks for events several times a frame: one look is enough to hear of it.
            Thread.Sleep(1500);
            screen.CloseWindows();
        }
        else
            game.Close();
        Assert.Equal(0, game.WaitForEnd(seconds: 120));
        Assert.DoesNotContain("ERROR", game.Errors);
        Assert.DoesNotContain("ALSA", game.Errors);
    }

    /// Small things move on the page: only they are copied to the screen, from wherever the window was a moment ago.
    [Fact]
    public void It_stays_open_while_its_window_is_pulled_about()
    {
        if (!OperatingSystem.IsLinux())
            return;
        using var screen = new VirtualScreen();
        using var game = new Running("Designer", screen.Display, "page", "Particles");
        for (var watch = Stopwatch.StartNew(); screen.CountColors() < 500; Thread.Sleep(50))
            Assert.True(!game.HasEnded && watch.Elapsed.TotalSeconds < 120, $"Nothing to see.{Environment.NewLine}{game.Errors}");
        for (var i = 0; i < 400 && !game.HasEnded; i++)
        {
            screen.ResizeWindows(640 + i * 137 % 640, 360 + i * 71 % 360);
            Thread.Sleep(15);
        }
        game.Close();
        Assert.True(game.WaitForEnd(seconds: 120) == 0, game.Errors);
    }

    [Fact]
    public void Without_a_display_it_says_what_to_do()
    {
        if (!OperatingSystem.IsLinux())
            return;
        using var game = new Running("Cloudlift", display: null, "--data", data);
        Assert.Equal(1, game.WaitForEnd(seconds: 120));
        Assert.Contains("start the game from a desktop", game.Errors);
    }
}
