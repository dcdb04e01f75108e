using System.Text.Json.Nodes;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Hosting;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Tests.Session;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Tests;

/// What the game tells by itself while it is played.
public sealed class GameLifetimeTests : IDisposable
{
    readonly Folder data = new(Directory.CreateTempSubdirectory("lifetime-").FullName);
    readonly TestClock clock = new();

    public void Dispose() => Directory.Delete(data.Root, recursive: true);

    [Fact]
    public void The_end_tells_how_long_the_game_was_in_front_and_behind()
    {
        using (var game = Start())
        {
            clock.Pass(60);
            game.Stage.HasFocus = false;
            clock.Pass(30);
            game.Stage.HasFocus = true;
            clock.Pass(10);
        }
        using var next = Start();
        Assert.Equal(["OnApplicationStart", "OnApplicationExit 70 30", "OnApplicationStart"], Lifetimes(next));
    }

    [Fact]
    public void The_next_start_tells_it_of_a_game_that_was_killed()
    {
        using var killed = Start();
        clock.Pass(120);
        killed.Stage.HasFocus = false;
        var left = new Folder(Directory.CreateTempSubdirectory("lifetime-").FullName);
        foreach (var file in Directory.EnumerateFiles(data.Root, "*", SearchOption.AllDirectories))
        {
            var copy = left.Resolve(Path.GetRelativePath(data.Root, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy); // Windows lets nobody read what a game has open, but copies it.
        }
        clock.Pass(40);

        using (var next = Start(left))
            Assert.Equal(["OnApplicationStart", "OnApplicationExit 120 0", "OnApplicationStart"], Lifetimes(next));
        Directory.Delete(left.Root, recursive: true);
    }

    [Fact]
    public void What_the_player_does_is_told_as_it_happens()
    {
        using var game = new PlayedGame(moves: 1, goal: 99);
        game.EnterLevel();
        var left = 0;
        game.Board!.Mission.OnGoalChanged += (_, now) => left = now;
        game.Play();
        game.Click("NO_MOVES_GO_ON");
        game.Host.Run(1);
        string[] expected =
        [
            "OnApplicationStart", "OnEnterExploration 1", "DialogShow VisualAction 1 1 0 show TalkDialog", "DialogShow VisualAction 1 1 0 hide TalkDialog",
            "clientButtonClick GUI StartMission", "DialogShow Session 0 -6 0 show EnterLevelWindow", "clientButtonClick EnterLevelWindow PLAY",
            "DialogShow Session 0 -9 0 show NoStepsWindow", "clientButtonClick NoStepsWindow NO_MOVES_GO_ON", "resourceBuy 31 1777636800000", $"missionMovesBuy 1 1 {left} 0 0",
        ];
        var told = Journal(game.Stage).Select(told => string.Join(' ', told.Where(member => member.Key is not ("ts" or "identId" or "cnt" or "uid" or "event")).Select(member => member.Value)));
        Assert.Equal(expected, told.Where(expected.Contains));
    }

    HeadlessHost Start(Folder? from = null)
    {
        var game = new HeadlessHost(data: from ?? data);
        game.Stage.Container.Bind<TimeProvider>(clock);
        GameInstaller.Install(game.Stage);
        game.Step();
        return game;
    }

    static IEnumerable<string> Lifetimes(HeadlessHost game) => Journal(game.Stage).Where(told => $"{told["event_type"]}".StartsWith("OnApplication", StringComparison.Ordinal))
        .Select(told => $"{told["event_type"]} {told["secondsFg"]} {told["secondsBg"]}".TrimEnd());

    static IEnumerable<JsonObject> Journal(Stage stage)
    {
        var journal = stage.Container.Get<ICommandStorage>();
        while (journal.ReadBatch() is { MaxCommandId: > 0 } batch)
        {
            foreach (var command in JsonNode.Parse(batch.BatchEncoded)!["calls"]!.AsArray())
                if ($"{command!["name"]}" == "log")
                    yield return command["args"]!.AsObject();
            journal.DeleteSent(batch.MaxCommandId);
        }
    }
}
