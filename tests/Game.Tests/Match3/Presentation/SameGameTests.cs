using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Chance;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Hosting;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Game.Tests.Match3.Presentation;

/// The rules never ask a picture.
public class SameGameTests
{
    static readonly string[] Levels = ["1", "5", "9", "12", "41"];

    /// CLOUDLIFT_BOARDS=200 plays more of them.
    [Fact]
    public void The_same_seed_gives_the_same_game_with_and_without_a_window()
    {
        var games = int.Parse(Environment.GetEnvironmentVariable("CLOUDLIFT_BOARDS") ?? "5");
        for (var seed = 1; seed <= games; seed++)
        {
            var level = Levels[seed % Levels.Length];
            var (boardSeed, seen) = InScene(level, seed);
            Assert.Equal($"level {level}, seed {seed}\n{seen}", $"level {level}, seed {seed}\n{Alone(level, boardSeed)}");
        }
    }

    static (int BoardSeed, string Course) InScene(string level, int seed)
    {
        using var log = Log.Capture();
        using var game = new HeadlessHost(seed);
        CoreInstaller.Install(game.Stage.Container);
        SoundInstaller.Install(game.Stage);
        game.Open(BoardScene.Create(new LevelLoader(level, isTest: false)));
        var bridge = game.Stage.Find<WorldBridge>()!;
        new M3TestAdapter(bridge.Board).Lead();
        var course = Play(bridge.Board, () => game.Step());
        Assert.Empty(log.Errors);
        return (bridge.Seed, course);
    }

    static string Alone(string level, int seed)
    {
        var random = new RandomHelper();
        random.Restart(seed);
        using var board = new Board(Rulebook.All, TuningFile.Read(Folder.Content()), random);
        new M3TestAdapter(board).Lead();
        LevelBuilder.InitLevel(board, LevelReader.Read(File.ReadAllText(Folder.Content().Resolve($"levels/{level}.xml")), level));
        return Play(board, () => board.Update(HeadlessHost.Frame));
    }

    /// Follows the hints to the level's end, and tells each move with its time.
    static string Play(Board board, Action step)
    {
        var (adapter, hint) = (new M3TestAdapter(board), board.World.Query<HintCountdownComponent>());
        var course = new System.Text.StringBuilder();
        var (end, start) = ("", 0f);
        board.LifeTime.OnMainLoopStart += () => start = board.Now;
        board.Mission.OnMissionComplete += (isWon, _) => end = isWon ? "won" : "lost";
        for (var frames = 0; end == "" && frames < 60 * 600; frames++)
        {
            step();
            if (hint.IsEmpty || !adapter.CanMakeTurn)
                continue;
            course.AppendLine($"{board.Now - start:0.00} s, {board.Mission.MovesCount} moves left");
            adapter.MakeHintedMove();
        }
        return $"{course}{end} after {board.Now - start:0.00} s\n{BoardText.Write(board)}";
    }
}
