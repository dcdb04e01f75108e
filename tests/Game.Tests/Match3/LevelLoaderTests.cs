using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Hosting;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Tests.Match3;

public class LevelLoaderTests
{
    [Fact]
    public void A_board_scene_loads_its_level_and_is_ready_to_be_seen()
    {
        using var log = Log.Capture();
        using var game = new HeadlessHost();
        CoreInstaller.Install(game.Stage.Container);
        var finished = 0;
        var loader = new LevelLoader("plain");
        loader.OnLoadFinish += () => finished++;
        var board = new WorldBridge();
        game.Open(new SceneDefinition("Match-3", () => [new SceneObject("Board", board), new SceneObject("Loader", loader)]));

        Assert.True(game.RunUntil(() => board.Board.LifeTime.Phase == ComponentType.Of<LtVisualStartComponent>(), atMost: 1));
        Assert.Equal(1, finished);
        Assert.Equal(49, board.Board.World.Query<FieldItemComponent, SeenItemComponent>().Count);
        Assert.Contains("[MATCH 3] Load plain level, debug:True", log.Lines.Select(line => line.Text));

        var world = board.Board.World;
        game.Open(new SceneDefinition("Map", () => []));
        Assert.False(world.IsAlive);
    }

    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(800, 1200)]
    [InlineData(2560, 800)]
    public void The_whole_field_is_seen_in_a_window_of_any_shape(int width, int height)
    {
        using var log = Log.Capture();
        using var game = new HeadlessHost();
        CoreInstaller.Install(game.Stage.Container);
        game.Stage.Input.ScreenSize = new(width, height);
        var bridge = new WorldBridge();
        var camera = new Camera();
        var free = new Rect(0.25f, 0.1f, 0.6f, 0.9f);
        game.Open(new SceneDefinition("Match-3", () => [new SceneObject("Board", bridge), new SceneObject("Loader", new LevelLoader("every-kind")),
            new SceneObject("Camera", camera, new BoardCamera { Free = free })]));
        game.Run(0.1f);

        var board = bridge.Board;
        foreach (var tile in board.Matrix.Tiles)
        {
            var seen = camera.WorldToScreen(board.Positions.GetCellCenterPosition(new Cell(tile.Pos2IntX, tile.Pos2IntY))) / camera.TargetSize;
            Assert.True(free.Contains(seen), $"({tile.Pos2IntX}, {tile.Pos2IntY}) is at {seen}");
        }
        var world = board.World.Single<ScreenRectInfo>();
        Assert.Equal(camera.WorldRect.Min.X, world.ScreenToWorldMin.X, 0.001f);
        Assert.Equal(camera.WorldRect.Max.Y + 0.7f, world.ScreenToWorldMax.Y, 0.001f);
    }

    [Theory]
    [InlineData(null, "levels/none.xml: there is no such level")]
    [InlineData("plain", null)]
    public void A_level_that_cannot_be_played_sends_the_player_back(string? testLevel, string? reason)
    {
        using var log = Log.Capture();
        using var game = new HeadlessHost();
        CoreInstaller.Install(game.Stage.Container);
        var session = new Session(testLevel);
        game.Stage.Container.BindAll(session);
        var board = new WorldBridge();
        game.Open(new SceneDefinition("Match-3", () => [new SceneObject("Board", board), new SceneObject("Loader", new LevelLoader())]));
        game.Run(0.2f);

        Assert.Equal(reason is null ? "built" : "failed", session.Told);
        if (reason is null)
            return;
        Assert.Contains(reason, log.Errors);
        Assert.Contains("Failed load M3 level none from XML", log.Errors);
        Assert.Null(board.Board.LifeTime.Phase);
    }

    [Fact]
    public void The_ground_is_drawn_by_day_or_by_night()
    {
        using var game = new HeadlessHost();
        CoreInstaller.Install(game.Stage.Container);
        var session = new Session("plain");
        game.Stage.Container.BindAll(session);
        var field = new SceneObject("Field", new FieldGround());
        game.Open(new SceneDefinition("Match-3", () => [new SceneObject("Board", new WorldBridge(), new LevelLoader(), field)]));
        game.Run(0.2f);
        Assert.Equal("field_light", field.Need<MeshRenderer>().Texture!.Name);
        session.ChangeSkinTone();
        Assert.Equal("field_dark", field.Need<MeshRenderer>().Texture!.Name);
    }

    sealed class Session(string? testLevel) : ILevelSession, IMatch3Preferences
    {
        public string Told = "";
        public int MissionId => 1;
        public IReadOnlyList<M3Booster> BoosterItems => [];
        public IReadOnlyList<RebuyRewardType> GetEventBoosters() => [];
        public int FinalReward { get; set; }
        public SkinTone SkinTone { get; private set; }
        public event Action? OnSkin;

        public void ChangeSkinTone()
        {
            SkinTone = SkinTone.Dark;
            OnSkin?.Invoke();
        }

        public void LevelBuilt(LevelXml level) => Told += "built";
        public void LevelFailed() => Told += "failed";
        public string Match3Prefab => testLevel ?? "none";
        public bool UseMatch3DebugLevels => testLevel != null;
        public string M3SoundPresetName => "";
    }
}
