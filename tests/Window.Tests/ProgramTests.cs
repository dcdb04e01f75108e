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

    [Fact]
    public void Without_a_display_it_says_what_to_do()
    {
        if (!OperatingSystem.IsLinux())
            return;
        using var game = new Running("Cloudlift", display: null, "--data", data);
        Assert.Equal(1, game.WaitForEnd(seconds: 120));
        Assert.Contains("./play", game.Errors);
    }
}
