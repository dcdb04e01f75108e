using System.Numerics;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Hosting;
using Cloudlift.Engine.Interface;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;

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
        CoreInstaller.Install(game.Stage.Container);
        SoundInstaller.Install(game.Stage);
        game.Assets.Catalogue.Add($"{AssetFolders.AddressOf(AssetType.M3TestLevel)}/drag.xml", () => Level);
        game.Open(BoardScene.Create(new LevelLoader("drag")));

        var board = game.Stage.Find<WorldBridge>()!.Board;
        bool? won = null;
        board.Mission.OnMissionComplete += (isVictory, _) => won = isVictory;
        new M3TestAdapter(board).Lead();
        Assert.True(game.RunUntil(() => board.LifeTime.Phase == ComponentType.Of<LtMainLoopComponent>(), atMost: 1));
        game.Run(0.2f);

        Vector2 At(int x, int y) => game.Stage.Find<Camera>()!.WorldToScreen(board.Positions.GetCellCenterPosition(new Cell(x, y)));
        game.Drag(At(1, 0), At(1, 1));
        game.Run(0.2f);
        Assert.Equal(4, board.Mission.MovesCount);

        var counter = game.Stage.FindAll<MissionGoalViewController>().Single(slot => slot.GoalIndex == 0).Object.Child("Number")!.Need<Label>();
        Assert.Equal("3", counter.Text);
        Assert.True(game.RunUntil(() => won != null, atMost: 10));
        Assert.True(won);
        // The last number stays below the tick.
        Assert.Equal("1", counter.Text);
        Assert.Empty(log.Errors);
    }
}
