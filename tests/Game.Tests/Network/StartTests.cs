/*
 * Plays the whole start of the game, up to the map and beyond, against a test server that listens
 * on a local port. A test steers the server through Trouble, which is asked for a fault at each
 * request, and through Files and State; it reads Requests and PlayerIds to see what arrived. Games
 * made one after another share the data folder, so a later one finds the account, save and
 * downloads of the earlier one, which is disposed first. RunUntil drives the game until a
 * condition holds, since answers come in their own time.
 */
using System.Text;
using System.Text.Json.Nodes;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Hosting;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map;
using Cloudlift.Game.Model;
using Cloudlift.Game.Network;
using Cloudlift.Game.Session;
using Cloudlift.Game.Startup;
using Cloudlift.Game.Windows;
using Cloudlift.TestServer;

namespace Cloudlift.Game.Tests.Network;

public sealed class StartTests : IDisposable
{
    readonly Folder data = new(Directory.CreateTempSubdirectory("cloudlift-").FullName);
    readonly GameServer server = new();
    readonly LogCapture log = Log.Capture();

    /// <summary>
    /// The files must be on offer before the first game asks for the index.
    /// </summary>
    public StartTests() => server.OfferContent(Folder.Content().Root);

    [Fact]
    public void A_player_is_registered_once_and_only_what_changed_is_fetched()
    {
        using (var game = new OnlineGame(server, data).ToMap())
        {
            var id = Assert.Single(server.PlayerIds);
            Assert.Equal(id, game.Get<IPlayerSettings>().UserId);
            Assert.Equal(0, game.WaitingCommands);
            Assert.Contains("/files/lib/lib.json.gz", server.Requests);
        }
        // From here on only the requests of the second start are counted.
        server.Requests.Clear();
        var tables = Encoding.UTF8.GetString(File.ReadAllBytes(Folder.Content().Resolve("lib/lib.json")));
        // Only the capacity changes, from 5 to 7, which makes this file differ from the one
        // fetched before. The second start therefore has to load it again, and nothing else.
        server.Files["lib/lib.json.gz"] = GameServer.Compress(Encoding.UTF8.GetBytes(tables.Replace("\"capacity\":5", "\"capacity\":7")));
        using (var game = new OnlineGame(server, data).ToMap())
        {
            Assert.Equal(7, game.Get<LibRule>().Energy.Capacity);
            // The first three names are sorted to places 0 to 2, because the order in which they
            // arrive isn't what is tested. IndexOf gives -1 for the others, which turns into 9,
            // and as OrderBy is stable they keep their order: the tables must come before
            // getFullInfo. A registration in this list would mean that the player had been
            // forgotten.
            Assert.Equal(["getIndexer", "/files/index.json", "login", "/files/lib/lib.json.gz", "getFullInfo"], server.Requests.Where(what => what != "log").OrderBy(what => Array.IndexOf(["getIndexer", "/files/index.json", "login"], what) is var at and >= 0 ? at : 9));
            Assert.Single(server.PlayerIds);
        }
        // Without a server the game is its own again.
        using (var alone = new HeadlessHost(data: data))
        {
            // Installed without an address, the game must read the tables it came with, where the
            // capacity is 5, and not the downloaded ones with 7 in the same folder.
            GameInstaller.Install(alone.Stage);
            Assert.Equal(5, alone.Stage.Container.Get<LibRule>().Energy.Capacity);
        }
        Assert.Empty(log.Errors);
    }

    [Theory]
    [InlineData("getIndexer", Fault.Lost)]
    [InlineData("/files/index.json", Fault.Nonsense)]
    [InlineData("registration", Fault.AnswerLost)]
    [InlineData("login", Fault.Nonsense)]
    [InlineData("/files/lib/lib.json.gz", Fault.Cut)]
    [InlineData("/files/lib/lib.json.gz", Fault.Damaged)]
    [InlineData("getFullInfo", Fault.Status500)]
    [InlineData("log", Fault.Nonsense)]
    public void Whatever_fails_on_the_way_the_map_is_reached_and_the_next_start_is_whole(string what, Fault fault)
    {
        // The fault strikes at every asking of this one request during the first start, so asking
        // again doesn't help; the game has to get to the map without it.
        server.Trouble = asked => asked == what ? fault : Fault.None;
        int gold;
        using (var game = new OnlineGame(server, data, TimeProvider.System).ToMap())
        {
            // Kept for comparison: the second start may neither lose this gold nor give it again,
            // even where the server has registered the player and its answer never came.
            gold = game.Get<IPayable>().GetItemAmount(Reward.GoldId);
            Assert.True(game.Get<LibMissions>().Count > 0);
        }

        server.Trouble = null;
        using (var game = new OnlineGame(server, data).ToMap())
        {
            // Reaching the map isn't enough the second time. The player must be signed in, no
            // command may wait, and the file that failed before must now be there.
            Assert.True(game.Get<Account>().IsSignedIn);
            Assert.Equal((gold, 0), (game.Get<IPayable>().GetItemAmount(Reward.GoldId), game.WaitingCommands));
            Assert.True(data.Exists("lib/lib.json.gz"));
        }
    }

    [Theory]
    [InlineData("{}")]
    [InlineData("[]")]
    [InlineData("""{"mission": [{"id": "none"}]}""")]
    public void Tables_that_make_no_game_are_left_alone(string tables)
    {
        server.Files["lib/lib.json.gz"] = GameServer.Compress(Encoding.UTF8.GetBytes(tables));
        // The second start matters as much as the first: tables that were stored although they are
        // useless would only do their harm when they are read from the folder.
        for (var start = 0; start < 2; start++)
            using (var game = new OnlineGame(server, data).ToMap())
                Assert.True(game.Get<LibMissions>().Count > 0 && game.Get<LibGameLevels>().Count > 0);
    }

    /// Read without complaint, they left nobody on the map to walk, or no island to begin on, at every start.
    [Theory]
    [InlineData("\"npcStates\"", "\"npcStated\"")]
    [InlineData("\"gameLevels\":[{\"id\":1,", "\"gameLevels\":[{\"id\":0,")]
    public void Tables_with_one_wrong_word_still_make_a_map(string right, string wrong)
    {
        var tables = Folder.Content().ReadText("lib/lib.json");
        // Should the content change so that the word is no longer in it, Replace would do nothing
        // and the test would pass with sound tables.
        Assert.Contains(right, tables, StringComparison.Ordinal);
        server.Files["lib/lib.json.gz"] = GameServer.Compress(Encoding.UTF8.GetBytes(tables.Replace(right, wrong)));
        using var game = new OnlineGame(server, data).ToMap();
        // The map scene alone doesn't show that an island could be chosen, so the level has to be
        // loaded as well.
        Assert.True(game.RunUntil(() => game.Stage.Find<LevelController>() is { IsLevelLoaded: true }));
    }

    [Fact]
    public void A_small_file_that_unpacks_to_a_flood_replaces_nothing()
    {
        using (new OnlineGame(server, data).ToMap()) { }
        var before = data.Read("lib/lib.json.gz");
        // 64 << 20 is 67,108,864 zero bytes, which gzip packs into a small fraction of that. The
        // size only shows while unpacking, and the file fetched by the first start must stay byte
        // for byte.
        server.Files["lib/lib.json.gz"] = GameServer.Compress(new byte[64 << 20]);
        using (new OnlineGame(server, data).ToMap())
            Assert.Equal(before, data.Read("lib/lib.json.gz"));
    }

    [Fact]
    public void Before_the_player_agrees_nothing_leaves_the_computer()
    {
        // The host is set up by hand because the test has to stop at the privacy window, which a
        // run to the map would have to get past.
        using var host = new HeadlessHost(data: data);
        GameInstaller.Install(host.Stage, server.Address);
        host.Stage.Container.Get<IScenes>().Start();
        Assert.True(host.RunUntil(() => host.Stage.Find<PrivacyPolicyWindow>() is not null));
        host.Run(20);
        // A request would go out beside the game's own loop, so real time has to pass before an
        // empty list means anything.
        Thread.Sleep(200);
        Assert.Empty(server.Requests);
        host.Stage.Find<DialogsController>()!.CloseDialog<PrivacyPolicyWindow>();
        // The short sleep gives the request time to reach the server between two looks at the
        // list; closing the window is what sets it off.
        Assert.True(host.RunUntil(() => { Thread.Sleep(1); return server.Requests.Contains("getIndexer"); }));
    }

    /// A server that waits for the player must not wait for ever when a test fails.
    static readonly TimeSpan Patience = TimeSpan.FromMinutes(1);

    [Fact]
    public void A_slow_server_keeps_nobody_from_the_map_and_is_greeted_behind_it()
    {
        // Declared before the game, so it is disposed after it: the server may still be waiting on
        // it while the game shuts down.
        using var isOnMap = new ManualResetEventSlim();
        server.Trouble = asked =>
        {
            if (asked == "getIndexer")
                isOnMap.Wait(Patience);
            return Fault.None;
        };
        using var game = new OnlineGame(server, data, TimeProvider.System).ToMap();
        // Proves that the map came first. If the player were signed in here, the server would not
        // have been held back at all.
        Assert.False(game.Get<Account>().IsSignedIn);
        isOnMap.Set();
        // Once the server answers, signing in and sending the commands go on behind the map,
        // without leaving it.
        Assert.True(game.RunUntil(() => game.Get<Account>().IsSignedIn && game.WaitingCommands == 0));
        Assert.True(game.IsOnMap);
    }

    [Fact]
    public void A_state_that_is_long_in_coming_keeps_nobody_from_the_map()
    {
        // Item 3 is gold. A new player doesn't have 777 of it, so the amount tells whose state is
        // in use.
        server.State = JsonNode.Parse("""
            {"m3level": 2, "player": {"chapter": 1}, "seed": 1, "currentLevel": 1, "cnt": 5, "groupId": 1, "inventory": [{"k": 3, "v": 777}, {"k": 8, "v": 4}]}
            """)!.AsObject();
        var asked = 0;
        using var isOnMap = new ManualResetEventSlim();
        server.Trouble = what =>
        {
            // The first getFullInfo is answered at once, and the second and later ones are held.
            // The counter only rises for this request, because && doesn't reach it for others.
            if (what == "getFullInfo" && ++asked >= 2)
                isOnMap.Wait(Patience);
            return Fault.None;
        };
        using var game = new OnlineGame(server, data, TimeProvider.System).ToMap();
        Assert.NotEqual(777, game.Get<IPayable>().GetItemAmount(Reward.GoldId));
        isOnMap.Set();
        // The late answer differs from what was played, so the window announces the reset. Closing
        // it leads back to the start scene, and the next way to the map has the server's 777.
        Assert.True(game.RunUntil(() => game.Stage.Find<ResetProgressWindow>() is not null));
        game.Stage.Find<ResetProgressWindow>()!.Close();
        Assert.True(game.RunUntil(() => game.Stage.SceneName == GameScenes.StartName));
        Assert.Equal(777, game.ToMap().Get<IPayable>().GetItemAmount(Reward.GoldId));
    }

    [Fact]
    public void A_start_that_is_cut_off_by_another_registers_nobody_twice()
    {
        // The delay keeps the registration unanswered for 200 ms, long enough for the second start
        // to fall into it.
        server.Trouble = asked =>
        {
            if (asked == "registration")
                Thread.Sleep(200);
            return Fault.None;
        };
        using var game = new OnlineGame(server, data);
        Assert.True(game.RunUntil(() => server.Requests.Contains("registration")));
        // Starts anew while the first registration is under way. The second start has to make do
        // with that one, or the server would know two players.
        game.Get<IScenes>().Start();
        game.ToMap();
        Assert.Single(server.PlayerIds);
        Assert.Empty(log.Errors);
    }

    [Fact]
    public void A_clock_that_is_years_off_is_put_right_and_long_solitude_asks_for_the_server()
    {
        var clock = new TestClock { Now = new(1999, 1, 1, 0, 0, 0, TimeSpan.Zero) };
        using (var game = new OnlineGame(server, data, clock).ToMap())
        {
            // Sets the last contact to the clock's own present, so that the waiting time below is
            // measured in the clock's years and not against the real date.
            game.Get<IPlayerSettings>().LastSyncTS = (int)clock.Now.ToUnixTimeSeconds();
            // The clock says 1999, yet the corrected time must be within a minute of the real one.
            Assert.InRange(game.Get<CommandTimer>().GetRightSeconds() - DateTimeOffset.UtcNow.ToUnixTimeSeconds(), -60, 60);
        }

        server.Trouble = _ => Fault.Lost;
        // 432,000 seconds are five days (5 × 86,400). A start without the server still gets to the
        // map then; one second more, and the window asks for a connection.
        clock.Pass(432_000);
        new OnlineGame(server, data, clock).ToMap().Dispose();
        clock.Pass(1);
        using (var game = new OnlineGame(server, data, clock))
        {
            Assert.True(game.RunUntil(() => game.Stage.Find<NoInternetWindow>() is not null));
            // The server is back before the window is closed, so the start that follows can get
            // through.
            server.Trouble = null;
            game.Stage.Find<NoInternetWindow>()!.Close();
            game.ToMap();
        }

        // It can't be asked of a player whom the server no longer knows.
        clock.Pass(1_000_000);
        server.Trouble = asked => asked == "login" ? Fault.Refused : Fault.None;
        new OnlineGame(server, data, clock).ToMap().Dispose();
    }

    [Fact]
    public void A_server_that_was_away_for_a_while_has_every_command_afterwards()
    {
        // The server keeps what it knows in this folder. A second one with the same folder and
        // port is, to the game, the same server come back.
        var memory = data.Resolve("server");
        var port = new Uri(server.Address).Port;
        // Frees the port for the server that is made next.
        server.Dispose();
        var first = new GameServer(memory, port);
        using var game = new OnlineGame(first, data).ToMap();
        game.SkipTalks();
        Craft();
        Assert.True(game.RunUntil(() => game.WaitingCommands == 0));
        first.Dispose();
        Craft();
        // Waits until the game has noticed the loss. The three crafts thus fall into three
        // situations: online, offline without knowing it, and known to be offline.
        Assert.True(game.RunUntil(() => !game.Get<BatchSender>().IsOnline));
        Craft();

        using var second = new GameServer(memory, port);
        Assert.True(game.RunUntil(() => game.WaitingCommands == 0));
        var crafts = second.CommandsOf(game.Get<IPlayerSettings>().UserId).Where(command => (string)command["name"]! == "Craft");
        // Exactly three: a lost command would give fewer, and one sent again and counted twice
        // would give more.
        Assert.Equal(3, crafts.Count());

        void Craft() => game.Do(new Probe(_ => { }) { Command = "Craft" });
    }

    [Fact]
    public void What_is_done_while_a_slow_server_compares_takes_nothing_away()
    {
        using var isDone = new ManualResetEventSlim();
        // Holds back the answer to the comparison until the player has changed something and the
        // server has been told.
        server.Trouble = asked =>
        {
            if (asked == "getFullInfo")
                isDone.Wait(Patience);
            return Fault.None;
        };
        using var game = new OnlineGame(server, data, TimeProvider.System).ToMap();
        game.SkipTalks();
        Assert.True(game.RunUntil(() => server.Requests.Contains("getFullInfo")));
        game.Do(new Probe(_ => game.Get<IPayableMutable>().ApplyReward(Reward.CreateWithItem(Reward.GoldId, 7))) { Command = "Craft" });
        Assert.True(game.RunUntil(() => game.WaitingCommands == 0));
        // Describes the inventory as it is after the 7 gold, so the server's state agrees with the
        // player's by the time the answer is let go.
        var items = string.Join(", ", game.Get<IPayable>().Inventory.Each.Select(item => $$"""{"k": {{item.Key}}, "v": {{item.Value}}}"""));
        server.State = JsonNode.Parse($$"""{"m3level": {{game.Get<IMission>().MissionId}}, "cnt": 1, "inventory": [{{items}}]}""")!.AsObject();
        isDone.Set();
        Assert.True(game.RunUntil(() => game.Get<ServerStart>().IsDone));
        // The comparison was overtaken by the command, so the state is asked for a second time,
        // and the start ends without a reset.
        Assert.Equal(2, server.Requests.Count(what => what == "getFullInfo"));
        Assert.False(game.Get<ReinitStarter>().IsRunning);
    }

    [Fact]
    public void Where_the_two_have_gone_apart_the_servers_state_counts()
    {
        server.State = JsonNode.Parse("""
            {"m3level": 2, "player": {"chapter": 1}, "seed": 1, "currentLevel": 1, "cnt": 5, "groupId": 1, "inventory": [{"k": 3, "v": 777}, {"k": 8, "v": 4}]}
            """)!.AsObject();
        using var game = new OnlineGame(server, data);
        CloseReset();
        Assert.Equal(777, game.Get<IPayable>().GetItemAmount(Reward.GoldId));

        // The same in the middle of the game, when the server doesn't believe what was done.
        game.SkipTalks();
        // Opens a level, so that the reset comes in the middle of play. Neither the session nor
        // the preloader may be left over afterwards.
        GameSession.CreateStartSession(game.Stage, 1);
        // Lets through what a new start needs, the files included (their names begin with a
        // slash), and refuses the rest. The command is turned down, but the game can still fetch
        // the server's state.
        server.Trouble = asked => asked is "getFullInfo" or "getIndexer" or "login" or "ping" || asked.StartsWith('/') ? Fault.None : Fault.Refused;
        // Makes it 778 here; the reset has to take the one piece back to 777.
        game.Do(new Probe(_ => game.Get<IPayableMutable>().ApplyReward(Reward.CreateWithItem(Reward.GoldId, 1))) { Command = "Craft" });
        Assert.True(game.RunUntil(() => game.Stage.Find<ResetProgressWindow>() is not null));
        server.Trouble = null;
        CloseReset();
        Assert.Equal(777, game.Get<IPayable>().GetItemAmount(Reward.GoldId));
        Assert.Null(game.Stage.Find<GameSession>());
        Assert.False(game.Get<IPreloaderController>().IsPreloaderActive);

        // And it goes on from there.
        game.SkipTalks();
        game.Do(new Probe(_ => { }) { Command = "Craft" });
        Assert.True(game.RunUntil(() => game.WaitingCommands == 0));
        Assert.Null(game.Stage.Find<ResetProgressWindow>());

        void CloseReset()
        {
            Assert.True(game.RunUntil(() => game.Stage.Find<ResetProgressWindow>() is not null));
            game.Stage.Find<ResetProgressWindow>()!.Close();
            // The start scene has to be seen before going on to the map, so that the map reached
            // is the new one and not the one being left.
            Assert.True(game.RunUntil(() => game.Stage.SceneName == GameScenes.StartName));
            game.ToMap();
        }
    }

    public void Dispose()
    {
        // The folder goes last, with the saves and downloads of all the games in it.
        server.Dispose();
        log.Dispose();
        Directory.Delete(data.Root, recursive: true);
    }
}
