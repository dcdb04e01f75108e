/*
 * Checks how the player's identity is stored, how the project's switches are read, which server
 * address follows from them, and what a request looks like. Settings are opened anew over the same
 * folder whenever a value must come from disk, not from memory. The other tests keep their
 * preferences in memory and need no server.
 */
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Model;
using Cloudlift.Game.Network;

namespace Cloudlift.Game.Tests.Network;

public sealed class IdentityTests : IDisposable
{
    const string Token = "7c3f-the-players-token";

    readonly Folder data = new(Directory.CreateTempSubdirectory("cloudlift-").FullName);
    readonly LogCapture log = Log.Capture();

    /// <summary>
    /// Each call builds new preferences and settings, so nothing written earlier can be answered
    /// from an object still in memory.
    /// </summary>
    PlayerSettings Open() => new(new Preferences(data), data, TimeProvider.System);

    [Fact]
    public void The_token_outlives_the_game_and_stands_nowhere_in_the_clear()
    {
        var settings = Open();
        (settings.AuthToken, settings.UserId) = (Token, 40817226);
        Assert.Equal((Token, 40817226), (Open().AuthToken, Open().UserId));

        // Looks through everything the settings wrote, wherever it lies, so a new file that holds
        // the token as plain text fails the test too.
        foreach (var file in Directory.EnumerateFiles(data.Root, "*", SearchOption.AllDirectories))
        {
            Assert.DoesNotContain(Token, File.ReadAllText(file));
            // Windows has no such file modes. Elsewhere, only the owner may read or write what
            // lies under identity.
            if (!OperatingSystem.IsWindows() && file.Contains("identity"))
                Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
        }
        Assert.DoesNotContain(log.Lines, line => line.Text.Contains(Token));

        // The identity has to survive the loss of the preferences, so it can't depend on anything
        // kept there.
        data.Delete("preferences.json");
        Assert.Equal((Token, 40817226), (Open().AuthToken, Open().UserId));
    }

    [Fact]
    public void A_damaged_token_is_none()
    {
        Open().AuthToken = Token;
        var stored = data.Read("identity/token");
        // One flipped bit in the last byte is enough: the token must then read as empty, with one
        // error logged, and not as a slightly different token.
        stored[^1] ^= 1;
        data.Write("identity/token", stored);
        Assert.Equal("", Open().AuthToken);
        Assert.Single(log.Errors);
    }

    /// <summary>
    /// A number switch is on only for 1, so 2 is off, and a true-or-false switch ignores the number
    /// 1. Text that breaks off gives the defaults for all three. An empty branch leaves the
    /// expected text beginning with a space.
    /// </summary>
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
        // Setting one switch must leave the stored ones as they were, for this object and for one
        // that reads the preferences anew.
        switches.BlockM3Tutorial = true;
        Assert.True(switches.BlockM3Tutorial);
        Assert.Equal(read, $"{new ProjectPreferences(preferences, Folder.Content()).Branch} {switches.ReinitBlocked} {switches.UseMatch3DebugLevels}");
    }

    /// <summary>
    /// An address chosen by the player wins. Otherwise a publishSHA leads to the public server,
    /// whatever the branch. A branch with a server of its own name uses that; "Dev" differs from
    /// "dev" in case, so it goes to the default server with the branch in the path.
    /// </summary>
    [Theory]
    [InlineData("", "", null, "")]
    [InlineData("", "dev", null, "https://dev.example/api/")]
    [InlineData("", "Dev", null, "https://default.example/game/Dev/api/index.php/")]
    [InlineData("a1b2", "dev", null, "https://public.example/a1b2/api/index.php/")]
    [InlineData("  ", "dev", "http://127.0.0.1:8720/", "http://127.0.0.1:8720/")]
    public void The_switches_name_the_server_unless_the_player_does(string publishSha, string branch, string? chosen, string address)
    {
        var preferences = new Preferences();
        // The case that expects no address is the one without servers.
        var servers = address.Length == 0 ? "{}" : """{"public": "https://public.example", "dev": "https://dev.example/", "default": "https://default.example/game"}""";
        preferences.Set("Preferences", $$"""{"publishSHA": "{{publishSha}}", "branch": "{{branch}}", "servers": {{servers}}}""");
        Assert.Equal(address, new GameConfig(new ProjectPreferences(preferences, data), chosen).BaseRpcUrl);
    }

    /// Over http anybody on the way could read who the player is.
    [Theory]
    [InlineData("http://192.0.2.7/")]
    [InlineData("http://game.example/")]
    [InlineData("file:///etc/hostname")]
    public async Task Without_https_nothing_leaves_this_computer(string address)
    {
        using var connection = new Connection(new GameConfig(new ProjectPreferences(new Preferences(), data), address));
        using var request = new HttpRequestMessage(HttpMethod.Get, address);
        // The message matters: a connection that was tried and failed would throw the same type of
        // exception.
        Assert.Contains("is refused", (await Assert.ThrowsAsync<HttpRequestException>(() => connection.Read(request))).Message);
    }

    [Fact]
    public void A_question_travels_as_texts_with_the_servers_time_at_the_end()
    {
        var clock = new TestClock();
        // The quarter of a second shows that the time keeps its fraction, as .25 at the end of
        // eventTs.
        clock.Pass(0.25);
        Assert.Equal("""{"calls":[{"name":"login","args":{"deviceWidth":"1280","gameLanguage":"ru","eventTs":"1777636800.25"}}]}""",
            Batch.CreateJsonString(new CommandTimer(clock), "login", ("deviceWidth", 1280), ("gameLanguage", "ru")));
    }

    public void Dispose()
    {
        log.Dispose();
        Directory.Delete(data.Root, recursive: true);
    }
}
