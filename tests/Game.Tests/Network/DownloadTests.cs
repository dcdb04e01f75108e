/*
 * Runs the whole game against a local server and checks what it downloads: bundles that are cut
 * off, texts of another language and files with odd names. Each test fills the server first and
 * then plays to the map, since some downloads are done by then and others go on behind the game.
 * The data folder outlives a game, so a second one can show what is not fetched again.
 */
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Model;
using Cloudlift.TestServer;

namespace Cloudlift.Game.Tests.Network;

public sealed class DownloadTests : IDisposable
{
    readonly Folder data = new(Directory.CreateTempSubdirectory("cloudlift-").FullName);
    readonly GameServer server = new();
    readonly LogCapture log = Log.Capture();

    [Fact]
    public void The_next_episodes_bundle_comes_behind_the_game_however_often_it_is_cut_off()
    {
        // Every byte is the length of the key, and the size is the same for all, so a length other
        // than 100,000 betrays a bad resumption.
        foreach (var key in new[] { "needed-at-start", "islands/kettle", "islands/letterfall" })
            server.Bundles[key] = [.. Enumerable.Repeat((byte)key.Length, 100_000)];
        var attempts = 0;
        // Only requests for letterfall are counted, since the count comes after the comparison.
        // Attempts 1, 2 and 3 get faults 4, 3 and 4, and the fourth goes through. The server may
        // ask from several threads, hence Interlocked.
        server.Trouble = what => what == "/bundles/islands/letterfall" && Interlocked.Increment(ref attempts) < 4 ? (Fault)(3 + attempts % 2) : Fault.None;
        using (var game = new OnlineGame(server, data).ToMap())
        {
            Assert.True(data.Exists("bundles/needed-at-start"));
            Assert.True(game.RunUntil(() => game.Get<IEpisodeBundles>().GetBundleData(2).path == "bundles/letterfall"));
            // The bundle of episode 2 is whole after exactly four attempts, and kettle, which
            // nobody needs yet, was left alone.
            Assert.Equal((100_000, 4, false), (data.Read("bundles/letterfall").Length, attempts, data.Exists("bundles/kettle")));
        }
        // The second game reaches the map without asking for the bundle again.
        using (var game = new OnlineGame(server, data).ToMap())
            Assert.Equal(4, attempts);
        Assert.Empty(log.Errors);
    }

    [Fact]
    public void Another_language_shows_at_once_and_again_when_the_servers_texts_have_come()
    {
        foreach (var locale in new[] { "en", "ru" })
            server.Files[$"locale/{locale}.csv.gz"] = GameServer.Compress("PLAY,from the server"u8.ToArray());
        using var game = new OnlineGame(server, data).ToMap();
        var (chooser, texts) = (game.Get<ILocalizationController>(), game.Get<ILocalization>());
        // The game may begin in either language, so the test takes whichever it is not using.
        var other = chooser.CurrentLocale == "en" ? "ru" : "en";
        Assert.Equal("from the server", texts["PLAY"]);
        Assert.True(texts.HasIdent("OK"), "a text that the server doesn't know");
        Assert.True(chooser.SelectLanguage(other));
        // No frame has run since the choice, so this is still the text that the game brings along.
        Assert.NotEqual("from the server", texts["PLAY"]);
        Assert.True(game.RunUntil(() => texts["PLAY"] == "from the server"));
        Assert.Equal(other, chooser.CurrentLocale);
        Assert.Empty(log.Errors);
    }

    [Fact]
    public void What_the_server_calls_its_files_never_leads_out_of_the_players_folder()
    {
        foreach (var key in new[] { "assets/../../../evil", "assets/../preferences.json", "assets/fine.txt" })
            server.Files[key] = "evil"u8.ToArray();
        using (new OnlineGame(server, data).ToMap())
            Assert.True(data.Exists("assets/fine.txt"));
        // The second name would end inside the player's folder and is refused all the same, as it
        // leaves assets and would replace the preferences.
        Assert.Equal(2, log.Errors.Count(line => line.Contains("Refused the name")));
        Assert.NotEqual("evil", data.ReadText("preferences.json"));
    }

    public void Dispose()
    {
        server.Dispose();
        log.Dispose();
        // Comes last, when the games and the server that used the folder are closed.
        Directory.Delete(data.Root, recursive: true);
    }
}
