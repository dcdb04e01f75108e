using System.Numerics;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Hosting;
using Cloudlift.Engine.Interface;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3;

public class BoardSceneTests
{
    /// One drag upwards in the middle lines up three red ones, which is all that the level asks for.
    const string Level = """
        <LevelXml LevelMoves="5"><TileMapInfo ZeroX="-1.5" ZeroY="-1.5" SizeX="1" SizeY="1"/>
          <LevelGoals><LevelGoalScheme ItemType="RedItem" Count="3"/></LevelGoals>
          <LevelTiles>
            <TileInfoScheme Pos2IntX="0" Pos2IntY="0"/><TileInfoScheme Pos2IntX="1" Pos2IntY="0"/><TileInfoScheme Pos2IntX="2" Pos2IntY="0"/>
            <TileInfoScheme Pos2IntX="0" Pos2IntY="1"/><TileInfoScheme Pos2IntX="1" Pos2IntY="1"/><TileInfoScheme Pos2IntX="2" Pos2IntY="1"/>
          </LevelTiles>
          <LevelFieldItems>
            <FieldComponentScheme ItemType="BlueItem" PosX="0" PosY="0"/><FieldComponentScheme ItemType="RedItem" PosX="1" PosY="0"/><FieldComponentScheme ItemType="BlueItem" PosX="2" PosY="0"/>
            <FieldComponentScheme ItemType="RedItem" PosX="0" PosY="1"/><FieldComponentScheme ItemType="GreenItem" PosX="1" PosY="1"/><FieldComponentScheme ItemType="RedItem" PosX="2" PosY="1"/>
          </LevelFieldItems>
        </LevelXml>
        """;

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(600, 900)]
    public void A_level_is_won_with_the_mouse(int width, int height)
    {
        using var log = Log.Capture();
        using var game = new HeadlessHost();
        game.Stage.Input.ScreenSize = new(width, height);
        var board = Begin(game);
        bool? won = null;
        board.Mission.OnMissionComplete += (isVictory, _) => won = isVictory;

        game.Drag(At(game, 1, 0), At(game, 1, 1));
        game.Run(0.2f);
        Assert.Equal(4, board.Mission.MovesCount);

        var counter = game.Stage.FindAll<MissionGoalViewController>().Single(slot => slot.GoalIndex == 0).Object.Child("Number")!.Need<Label>();
        Assert.Equal("3", counter.Text);
        // Few moves alarm nobody any more once the level is won.
        var moves = game.Stage.Find<MissionMoveViewController>()!.Object.Child("Badge")!.Need<Picture>();
        Assert.Equal("interface/round_red", moves.Name);
        Assert.True(game.RunUntil(() => won != null, atMost: 10));
        Assert.True(won);
        // The last number stays below the tick.
        Assert.Equal("1", counter.Text);
        Assert.Equal("interface/round_orange", moves.Name);
        Assert.Empty(log.Errors);
    }

    [Fact]
    public void A_piece_leans_after_the_finger_until_it_lets_go_or_the_swap_begins()
    {
        using var game = new HeadlessHost();
        var board = Begin(game);
        game.Run(0.5f);
        var picture = View(board, new(1, 0)).RootItem;
        var (rest, size) = (picture.Position, picture.Scale);
        var (from, to) = (At(game, 1, 0), At(game, 1, 1));

        game.Press(from);
        game.Run(0.1f);
        Assert.True(picture.Scale.X > size.X && picture.Position.Z < rest.Z);
        game.MoveTo(Vector2.Lerp(from, to, 0.4f) + new Vector2(3, 0));
        game.Run(0.1f);
        Assert.Equal(rest.X, picture.Position.X, 0.001f);
        Assert.InRange(picture.Position.Y - rest.Y, 0.1f, 0.2f);
        Assert.True(board.World.Query<SwipeToComponent>().IsEmpty);
        game.Release();
        game.Run(0.3f);
        Assert.Equal((rest, size), (picture.Position, picture.Scale));

        // Beyond the edge it is the board that moves it, also while the finger stays down. Nothing comes of this swap.
        game.Press(from);
        game.Run(0.05f);
        game.MoveTo(At(game, 0, 0));
        game.Step();
        Assert.False(board.World.Query<SwipeToComponent>().IsEmpty);
        game.Run(0.6f);
        Assert.Equal((rest, size), (picture.Position, picture.Scale));
        Assert.Equal(5, board.Mission.MovesCount);
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(600, 900)]
    public void What_flies_to_a_goal_never_covers_its_number(int width, int height)
    {
        using var game = new HeadlessHost();
        game.Stage.Input.ScreenSize = new(width, height);
        var board = Begin(game);
        var slot = game.Stage.FindAll<MissionGoalViewController>().Single(slot => slot.GoalIndex == 0);
        var number = Area.Of(slot.Object.Child("Number")!);
        foreach (var cell in (Cell[])[new(0, 0), new(1, 1), new(2, 0)])
            board.Flights.AddGoalBolide(new GoalBolide(0, ComponentType.Of<RedItemComponent>(), null, board.Positions.GetCellCenterPosition(cell, 0)));
        var seen = 0;
        for (; game.Stage.FindAll<GoalFlyItem>() is { Count: > 0 } flying; seen++)
        {
            Assert.DoesNotContain(flying, item => Area.Of(item.Object).ScreenBounds.Contains(number.ScreenBounds.Centre));
            game.Step();
        }
        Assert.InRange(seen, 30, 120);
    }

    [Fact]
    public void The_faster_a_piece_lands_the_flatter_it_is_and_those_below_give_way()
    {
        using var game = new HeadlessHost();
        var board = Begin(game);
        game.Run(0.5f);
        var (piece, below) = (View(board, new(1, 1)), View(board, new(1, 0)));
        var (rest, restBelow) = (piece.RootItem.Scale, below.RootItem.Position);

        var widths = new List<float>();
        foreach (var speed in (float[])[8, 16])
        {
            piece.OnMoveEnd(speed);
            game.Step();
            game.Step();
            widths.Add(piece.RootItem.Scale.X);
            Assert.True(below.RootItem.Position.Y < restBelow.Y);
            game.Run(0.5f);
            Assert.Equal((rest, restBelow), (piece.RootItem.Scale, below.RootItem.Position));
        }
        Assert.True(rest.X < widths[0] && widths[0] < widths[1]);
    }

    /// Frames don't fall on the steps of the rules.
    [Theory]
    [InlineData(144)]
    [InlineData(75)]
    [InlineData(47)]
    public void A_falling_piece_goes_on_in_every_frame_and_never_jumps(int rate)
    {
        using var game = new HeadlessHost();
        var board = Begin(game);
        game.Run(0.5f);
        var piece = View(board, new(1, 1));
        foreach (var item in board.World.Query<FieldItemComponent, PositionComponent>())
            if (board.World.Get<PositionComponent>(item).Position == new Cell(1, 0))
                board.World.Destroy(item);
        board.Places.UpdatePlaceInfo(new Cell(1, 0), isEmpty: true);
        var (steps, start) = (new List<float>(), piece.RootItem.WorldPosition.Y);
        for (var (time, before) = (0f, start); time < 0.4f && before > start - 0.99f; time += 1f / rate)
        {
            game.Step(1f / rate);
            var now = piece.RootItem.WorldPosition.Y;
            if (now != start)
                steps.Add((before - now) * rate);
            before = now;
        }
        // In cells a second: it gathers speed. In its first and last step the rules take it a part of the way only.
        Assert.Equal(start - 1, piece.RootItem.WorldPosition.Y, 0.05f);
        Assert.All(steps[1..^2], speed => Assert.InRange(speed, 5, 11));
        Assert.True(steps.Count > 0.08f * rate);
    }

    /// Many things going at once make a frame late: just then there is something to see.
    [Fact]
    public void What_goes_in_a_late_frame_is_still_seen_to_go()
    {
        using var game = new HeadlessHost();
        var piece = View(Begin(game), new(1, 1));
        game.Stage.FrameBegins += piece.OnCollect;
        game.Step(0.1f);
        Assert.Equal(1, piece.RootItem.Need<SpriteRenderer>().Opacity);
        game.Run(0.2f);
        Assert.False(piece.Object.Active);
    }

    [Fact]
    public void Pieces_hang_their_heads_when_no_move_is_left_until_some_are_bought()
    {
        using var game = new HeadlessHost();
        var board = Begin(game);
        game.Run(0.5f);
        var piece = View(board, new(1, 1));
        board.World.Get<GoalAmountComponent>(board.World.Query<GoalMoveComponent, GoalAmountComponent>().First).Value = 0;
        game.Run(0.5f);
        Assert.Equal("Sigh", piece.AnimControl.Playing);
        board.Mission.AddMoves(5);
        game.Run(0.1f);
        Assert.Equal("Cheer", piece.AnimControl.Playing);
    }

    static M3ViewController View(Board board, Cell cell)
    {
        var item = board.World.Query<PositionComponent, ItemSwipeableComponent>().ToArray().Single(item => board.World.Get<PositionComponent>(item).Position == cell);
        return (M3ViewController)board.World.Get<IItemView>(item);
    }

    static Board Begin(HeadlessHost game)
    {
        CoreInstaller.Install(game.Stage.Container);
        SoundInstaller.Install(game.Stage);
        game.Assets.Catalogue.Add(ResourceManager.FileOfLevel("drag", isTest: true), () => Level);
        game.Open(BoardScene.Create(new LevelLoader("drag")));
        var board = game.Stage.Find<WorldBridge>()!.Board;
        new M3TestAdapter(board).Lead();
        Assert.True(game.RunUntil(() => board.LifeTime.Phase == ComponentType.Of<LtMainLoopComponent>(), atMost: 1));
        game.Run(0.2f);
        return board;
    }

    static Vector2 At(HeadlessHost game, int x, int y) =>
        game.Stage.Find<Camera>()!.WorldToScreen(game.Stage.Find<WorldBridge>()!.Board.Positions.GetCellCenterPosition(new Cell(x, y)));
}
