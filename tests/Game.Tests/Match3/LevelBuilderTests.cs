using System.Numerics;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3.Levels;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3;

public class LevelBuilderTests
{
    public static TheoryData<string> AllLevels => new(Directory
        .EnumerateFiles(Folder.Content().Resolve("levels"), "*.xml", SearchOption.AllDirectories).Select(file => Path.GetFileName(file)!));

    [Theory]
    [MemberData(nameof(AllLevels))]
    public void Every_level_of_the_game_stands_on_its_board(string name)
    {
        var file = Directory.GetFiles(Folder.Content().Resolve("levels"), name, SearchOption.AllDirectories)[0];
        using var test = Start(File.ReadAllText(file));
        var board = test.Board;

        Assert.NotEmpty(board.World.Query<FieldItemComponent, PositionComponent>().ToArray());
        foreach (var item in board.World.Query(Match.All<FieldItemComponent, PositionComponent, IItemView>().None<ItemMovingComponent>()))
        {
            var cell = board.World.Get<PositionComponent>(item).Position;
            Assert.False(board.Places.IsPlaceEmpty(cell));
            Assert.Equal(new Vector3(board.Positions.GetCellCenterPosition(cell), 0), test.View(item).Position);
        }
        if (board.Level.FrameScheme.Frames.Count == 0)
            Assert.Empty(board.World.Query(Match.All<PositionComponent>().None<AccessibleComponent>()).ToArray());
        // Some goals are counted anew on the board: the card before the level has told the same number.
        test.Step();
        test.Step();
        Assert.Equal(board.Level.LevelGoals.Select(goal => goal.Count),
            board.Level.LevelGoals.Select((_, index) => M3GoalsHelper.GetGoalStateInfo(board, index).Amount));
        Assert.Empty(test.LogLines);
    }

    [Fact]
    public void Of_items_that_share_a_cell_only_the_top_one_is_in_play()
    {
        using var test = Start(Level("""
            <LevelFieldItems>
              <FieldComponentScheme ItemType="Ice" PosX="1"/>
              <FieldComponentScheme ItemType="RedItem" PosX="1"/>
              <FieldComponentScheme ItemType="BlueItem" PosX="2"/>
              <FieldComponentScheme ItemType="GreenItem" PosX="3" PosY="1"/>
              <FieldComponentScheme ItemType="Sand" PosX="3" PosY="1" Layer="1"/>
            </LevelFieldItems>
            """));
        var board = test.Board;
        var (ice, red) = (Find<IceEffectComponent>(board), board.World.Query<RedItemComponent, SimpleItemComponent>().Single);
        Assert.True(board.World.Has<FieldItemComponent>(ice));
        Assert.False(board.World.Has<FieldItemComponent>(red));
        Assert.False(test.View(red).IsVisible);
        Assert.Equal(red, board.World.Get<LowLevelItemComponent>(ice).Value);
        Assert.Equal(Entity.Null, board.World.Get<LowLevelItemComponent>(red).Value);
        Assert.Equal(1, board.World.Get<ItemHierarchyGroupComponent>(red).Value);

        Assert.False(board.World.Has<ItemHierarchyGroupComponent>(Find<BlueItemComponent>(board)));
        Assert.Equal(2, board.World.Get<ItemHierarchyGroupComponent>(Find<SandEffectComponent>(board)).Value);
        Assert.Equal(2, board.World.Get<LayerComponent>(Find<SandEffectComponent>(board)).Value);
    }

    [Fact]
    public void An_emitters_own_table_keeps_its_kinds_at_the_lower_weight()
    {
        using var test = Start(Level("""
            <LevelCommonEmitters><EmitterItemScheme ItemType="RedItem" Amount="5"/><EmitterItemScheme ItemType="BlueItem" Amount="7"/></LevelCommonEmitters>
            <LevelEmitters>
              <EmitterScheme PosY="4"/>
              <EmitterScheme PosX="1" PosY="4"><EmitterItems><EmitterItemScheme ItemType="RedItem" Amount="10"/></EmitterItems></EmitterScheme>
              <EmitterScheme PosX="2" PosY="4"><EmitterItems><EmitterItemScheme ItemType="RedItem" Amount="3"/><EmitterItemScheme ItemType="Stone" Amount="1"/></EmitterItems></EmitterScheme>
            </LevelEmitters>
            """));
        var board = test.Board;
        Assert.Equal(["1 RedItem 5", "1 BlueItem 7", "2 RedItem 5", "3 RedItem 3", "3 Stone 1"], Rows(board, Match.All<FieldEmitterComponent, WeightComponent, ItemSource>()));
        // Only colours may be taken for colours.
        Assert.Equal(4, board.World.Query<FieldEmitterComponent, SimpleItemComponent>().Count);
        Assert.Equal([new(0, 4), new(1, 4), new Cell(2, 4)],
            board.World.Query<FieldEmitterComponent, PositionComponent>().ToArray().Select(e => board.World.Get<PositionComponent>(e).Position));
    }

    [Fact]
    public void Limits_hold_back_vases_and_stones_but_never_all_colours()
    {
        using var test = Start(Level("""
            <DropLimits>
              <DropLimitScheme ItemType="RedItem" Total="7"/>
              <DropLimitScheme ItemType="GreenItem"/>
              <DropLimitScheme ItemType="Vase" Total="4" MaxOnField="2" FieldId="3"/>
            </DropLimits>
            <LevelEmitters>
              <EmitterScheme PosY="4"><EmitterItems><EmitterItemScheme ItemType="RedItem" Amount="10"/><EmitterItemScheme ItemType="Vase" Amount="3"/></EmitterItems></EmitterScheme>
            </LevelEmitters>
            """));
        var board = test.Board;
        Assert.Equal([new(1, 0, 7, 1, 1, 7), new DropLimitComponent(2, 2, 4, 3, 1, 4)],
            board.World.Query<DropLimitComponent>().ToArray().Select(e => board.World.Get<DropLimitComponent>(e)));
        Assert.Equal(["1 Vase 3"], Rows(board, Match.All<FieldEmitterComponent, SpecialDropRulesComponent, ItemSource>()));
    }

    [Theory]
    [InlineData("<DropLimits><DropLimitScheme ItemType='Vase' Total='1'/></DropLimits>", 0)]
    [InlineData("<DropLimits><DropLimitScheme ItemType='Stone' Total='1'/></DropLimits>", 1)]
    public void A_goal_that_must_drop_needs_a_limit(string limits, int complaints)
    {
        using var test = Start(Level($"""
            <LevelGoals><LevelGoalScheme ItemType="Vase" Count="1"/></LevelGoals>{limits}
            <LevelEmitters><EmitterScheme PosY="4"><EmitterItems><EmitterItemScheme ItemType="Vase" Amount="3"/></EmitterItems></EmitterScheme></LevelEmitters>
            """));
        var board = test.Board;
        Assert.Equal(complaints, test.LogLines.Count(line => line.Text == "Check Donut and Cookie limits must be configured"));
    }

    [Fact]
    public void Large_obstacles_get_a_part_on_each_of_their_cells()
    {
        using var test = Start(Level("""
            <LevelFieldItems><FieldComponentScheme ItemType="Bush" Layer="3"/><FieldComponentScheme ItemType="Wheel" PosX="2" Layer="1"/><FieldComponentScheme ItemType="Bush" PosX="2" PosY="2"/></LevelFieldItems>
            <TrayItems><TrayItemScheme PosY="2"><TrayParts><VisualTags>BlueItem</VisualTags><VisualTags>RedItem</VisualTags></TrayParts></TrayItemScheme></TrayItems>
            """));
        var board = test.Board;
        Assert.Equal([new(0, 0), new(1, 0), new(0, 1), new(1, 1), new(2, 2), new(3, 2), new(2, 3), new Cell(3, 3)], Cells<BushFootComponent>(board));
        Assert.Equal([new(0, 2), new(1, 2), new(0, 3), new Cell(1, 3)], Cells<TrayPartComponent>(board));
        Assert.Equal([new(2, 0), new(3, 0), new(2, 1), new Cell(3, 1)], Cells<WheelPartComponent>(board));
        Assert.Equal(6, board.World.Get<LayerComponent>(Find<WheelCoreComponent>(board)).Value);
        Assert.All(board.Matrix.Tiles, tile => Assert.False(board.Places.IsPlaceEmpty(new Cell(tile.Pos2IntX, tile.Pos2IntY))));
    }

    [Fact]
    public void Special_parts_find_their_places()
    {
        using var test = Start(Level("""
            <LevelFieldItems><FieldComponentScheme ItemType="RedItem" PosX="1" PosY="1"/></LevelFieldItems>
            <LevelTeleports><TeleportInfoScheme Id="4" InX="0" InY="0" OutX="3" OutY="3" GravOutX="1" GravOutY="0"/></LevelTeleports>
            <GiftBoxes>
              <GiftBoxScheme PosX="2"/>
              <GiftBoxScheme PosX="3" Area="2"><GiftBoxIDrop><GiftBoxDropScheme ItemType="Ice" AmountMin="1" AmountMax="2"/><GiftBoxDropScheme ItemType="Bomb" AmountMin="1" AmountMax="1"/></GiftBoxIDrop></GiftBoxScheme>
            </GiftBoxes>
            <Fresco><FrescoScheme Id="5" IsRoot="true"/><FrescoScheme Id="5" PosX="1"/></Fresco>
            <FrescoBlocker><FrescoBlockerScheme Id="5" Layer="1"/><FrescoBlockerScheme PosX="1"/></FrescoBlocker>
            <WheelDropZone><FieldComponentScheme PosX="2" PosY="2"/><FieldComponentScheme PosX="9"/></WheelDropZone>
            <LevelTutorItems><FieldComponentScheme PosX="1" PosY="1"/><FieldComponentScheme PosX="1" PosY="2"/></LevelTutorItems>
            """));
        var board = test.Board;
        var world = board.World;
        Assert.Equal(4, world.Get<TelePortInComponent>(board.Places[new(0, 0)]).TeleportId);
        Assert.Equal(4, world.Get<TelePortOutComponent>(board.Places[new(3, 3)]).TeleportId);

        var box = board.World.Query<GiftBoxComponent, FieldItemComponent>().ToArray()[1];
        Assert.Equal([new(box, 2, 1, 2, VisualTags.Ice), new GiftBoxDropComponent(box, 2, 1, 1, VisualTags.Bomb)],
            world.Query<GiftBoxDropComponent>().ToArray().Select(e => world.Get<GiftBoxDropComponent>(e)));

        Assert.Equal(5, world.Get<FrescoItemComponent>(Find<FrescoItemComponent>(board)).Id);
        Assert.Equal([5], world.Query<FrescoBlockerUsedComponent>().ToArray().Select(e => world.Get<FrescoBlockerItemComponent>(e).FrescoBlockerId));
        Assert.Equal([new Cell(2, 2)], Cells<WheelDropZoneComponent>(board));
        Assert.Equal(Find<RedItemComponent>(board), world.Query<TutorialHintComponent>().Single);
    }

    [Fact]
    public void Walls_stop_steps_and_slides()
    {
        using var test = Start(Level("""
            <LevelWalls>
              <WallInfoScheme IsVertical="true" PosIntX="2" PosIntY="2" EndIntX="2" EndIntY="3"/>
              <WallInfoScheme IsVertical="true" PosIntX="2" PosIntY="2" EndIntX="2" EndIntY="3"/>
              <WallInfoScheme PosIntX="3" PosIntY="2" EndIntX="4" EndIntY="2" Layer="1"/>
            </LevelWalls>
            """));
        var board = test.Board;
        board.Update(TestBoard.Frame);
        var walls = board.World.System<WallInfoSystem>();
        Assert.True(walls.WallBlocksLine(new(2, 2), Cell.Left));
        Assert.True(walls.WallBlocksLine(new(1, 2), Cell.Right));
        Assert.True(walls.WallBlocksLine(new(3, 2), Cell.Down));
        Assert.True(walls.WallBlocksLine(new(3, 1), Cell.Up));
        Assert.False(walls.WallBlocksLine(new(2, 2), Cell.Right));
        Assert.False(walls.WallBlocksLine(new(2, 2), new(-1, 1)));

        // One wall beside the way is no obstacle; a corner or a line of two is.
        Assert.False(walls.WallBlockDiagonal(new(2, 2), new(1, 1), Cell.Down));
        AddWall(board, new WallComponent(false, new(2, 2), new(3, 2)));
        Assert.True(walls.WallBlockDiagonal(new(2, 2), new(1, 1), Cell.Down));
        Assert.True(walls.WallBlockDiagonal(new(2, 2), new(3, 1), Cell.Down));
        Assert.False(walls.WallBlockDiagonal(new(1, 1), new(0, 0), Cell.Down));

        board.World.Destroy(board.World.Query<WallComponent>());
        Assert.True(walls.WallBlocksLine(new(2, 2), Cell.Left));
        board.Update(TestBoard.Frame);
        Assert.False(walls.WallBlocksLine(new(2, 2), Cell.Left));

        Assert.Equal(new(new(4, 4), new(4, 5)), WallsHelper.GetStraightDirectionWall(new(3, 4), Cell.Right));
        Assert.Equal(new(new(3, 4), new(4, 4)), WallsHelper.GetStraightDirectionWall(new(3, 4), Cell.Down));
    }

    [Fact]
    public void A_level_in_frames_is_shown_from_its_last_frame_to_its_first_which_is_played()
    {
        using var log = Log.Capture();
        using var board = new Board(Rulebook.All, TuningFile.Read(Folder.Content()));
        new M3TestAdapter(board).Lead();
        LevelBuilder.InitLevel(board, LevelReader.Read(Level("""
            <FrameScheme SizeX="4" SizeY="2"><Frames><FrameSchemeInfo/><FrameSchemeInfo PosY="2"/><FrameSchemeInfo PosY="9"/></Frames></FrameScheme>
            <LevelFieldItems><FieldComponentScheme ItemType="RedItem"/><FieldComponentScheme ItemType="Box" PosY="3"/></LevelFieldItems>
            """), "Match3/Levels/12.xml"));
        Assert.EndsWith("the frame holds no place; it is left out", Assert.Single(log.Lines).Text);
        while (board.Camera.Position == new Vector2(2, 3))
            board.Update(TestBoard.Frame);
        Assert.Empty(board.World.Query<AccessibleComponent>().ToArray());

        var shown = 0;
        board.Camera.OnFirstShowFinished += () => shown++;
        var frames = 0;
        while (board.Camera.Position != new Vector2(2, 1))
        {
            Assert.True(++frames < 60);
            board.Update(TestBoard.Frame);
        }
        // Two cells at seven a second.
        Assert.InRange(frames, 16, 20);
        board.Update(TestBoard.Frame);
        Assert.Equal(1, shown);
        Assert.Equal([0, 1], board.World.Query<FieldPlaceComponent, AccessibleComponent>().ToArray().Select(e => board.World.Get<PositionComponent>(e).Position.Y).Distinct());
        Assert.True(board.World.Has<AccessibleComponent>(Find<RedItemComponent>(board)));
        Assert.False(board.World.Has<AccessibleComponent>(Find<BoxItemComponent>(board)));
    }

    static void AddWall(Board board, WallComponent wall)
    {
        board.World.Create(wall, new PositionComponent(wall.StartPosition), new LayerComponent(1));
        board.Update(TestBoard.Frame);
    }

    [Fact]
    public void What_cannot_be_is_left_out_and_named()
    {
        using var test = Start("""
            <LevelXml LevelMoves="9">
              <LevelTiles><TileInfoScheme/></LevelTiles>
              <AccumulateBonus><AccumBonusItems>
                <AccumBonusItemScheme bonusType="Bomb" count="1"/>
                <AccumBonusItemScheme bonusType="Bomb" count="-3"/>
                <AccumBonusItemScheme bonusType="Carpet" count="1"/>
              </AccumBonusItems></AccumulateBonus>
            </LevelXml>
            """);
        Assert.Equal(Vector2.One, test.Board.Positions.CellSize); // else a rocket would never leave the board
        Assert.Equal(new(VisualTags.Bomb, 1), test.World.Single<AccumBonusItemDataComponent>());
        Assert.Equal(3, test.LogLines.Count(line => line.Level == LogLevel.Error && line.Text.Contains("12.xml")));
    }

    // ---- Boards of 4 x 4 places

    static string Level(string parts) => $"""
        <LevelXml LevelMoves="9"><TileMapInfo SizeX="1" SizeY="1"/>
          <LevelTiles>{string.Concat(Enumerable.Range(0, 16).Select(i => $"<TileInfoScheme Pos2IntX='{i % 4}' Pos2IntY='{i / 4}'/>"))}</LevelTiles>
          {parts}
        </LevelXml>
        """;

    static TestBoard Start(string document) => new(LevelReader.Read(document, "Match3/Levels/12.xml"));

    static Entity Find<TKind>(Board board) => board.World.Query<TKind, PositionComponent>().Single;

    static IEnumerable<Cell> Cells<TPart>(Board board) =>
        board.World.Query<TPart, PositionComponent>().ToArray().Select(e => board.World.Get<PositionComponent>(e).Position);

    static IEnumerable<string> Rows(Board board, Match match) => board.World.Query(match).ToArray().Select(row =>
        $"{board.World.Get<FieldEmitterComponent>(row).Id} {board.World.Get<ItemSource>(row).VisualTag} {board.World.Get<WeightComponent>(row).Value}");
}
