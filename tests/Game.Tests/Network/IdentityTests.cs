using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Tests.Network;

public sealed class IdentityTests : IDisposable
{
    const string Token = "7c3f-the-players-token";

    readonly Folder data = new(Directory.CreateTempSubdirectory("cloudlift-").FullName);
    readonly LogCapture log = Log.Capture();

    PlayerSettings Open() => new(new Preferences(data), data, TimeProvider.System);

    [Fact]
    public void The_token_outlives_the_game_and_stands_nowhere_in_the_clear()
    {
        var settings = Open();
        (settings.AuthToken, settings.UserId) = (Token, 40817226);
        Assert.Equal((Token, 40817226), (Open().AuthToken, Open().UserId));

        foreach (var file in Directory.EnumerateFiles(data.Root, "*", SearchOption.AllDirectories))
        {
            Assert.DoesNotContain(Token, File.ReadAllText(file));
            if (!OperatingSystem.IsWindows() && file.Contains("identity"))
                Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
        }
        Assert.DoesNotContain(log.Lines, line => line.Text.Contains(Token));
    }

    [Fact]
    public void A_damaged_token_is_none()
    {
        Open().AuthToken = Token;
        var stored = data.Read("identity/token");
        stored[^1] ^= 1;
        data.Write("identity/token", stored);
        Assert.Equal("", Open().AuthToken);
        Assert.Single(log.Errors);
    }

    [Theory]
    [InlineData("""{"branch":"dev","reinitBlocked":1,"match3DebugLevels":true}""", "dev True True")]
    [InlineData("""{"reinitBlocked":2,"match3DebugLevels":1}""", " False False")]
    [InlineData("""{"branch":""", " False False")]
    public void Switches_mean_something_only_in_their_own_form(string stored, string read)
    {
        var preferences = new Preferences();
        preferences.Set("Preferences", stored);
        var switches = new ProjectPreferences(preferences, Folder.Content());
        Assert.Equal(read, $"{switches.Branch} {switches.ReinitBlocked} {switches.UseMatch3DebugLevels}");
        switches.BlockM3Tutorial = true;
        Assert.Equal(read, $"{new ProjectPreferences(preferences, Folder.Content()).Branch} {switches.ReinitBlocked} {switches.UseMatch3DebugLevels}");
    }

    public void Dispose()
    {
        log.Dispose();
        Directory.Delete(data.Root, recursive: true);
    }
}
