using Cloudlift.Game.Library;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Obstacles;

/// Bushes, wheels and trays cover four cells each.
public class LargeObstacleTests
{
    static void Hit(TestBoard board, params Cell[] cells)
    {
        foreach (var part in board.World.Query<LargeItemPartComponent, PositionComponent>())
            if (cells.Contains(board.World.Get<PositionComponent>(part).Position))
                board.World.Add(part, board.Board.CollectDelays.WithShortDelay);
    }

    static int Left(TestBoard board) => board.World.Get<GoalAmountComponent>(board.World.Query<MissionGoalComponent, TagDataComponent>().Single).Value;

    // ---- Bushes

    [Theory]
    [InlineData("# # r C / U5 # r C / y g b r", "# # . C / U3 # . C / y g . b", 2, "a layer for each foot that a match lies beside")]
    [InlineData("# # C r / U5 # C r / y g r b", "# # C . / U5 # C . / y g b .", 0, "nothing from afar")]
    public void Matches_pick_flowers_of_bushes(string before, string after, int flowers, string what)
    {
        using var board = new TestBoard(before, level => level.LevelGoals.Add(new() { ItemType = VisualTags.Bush, Count = 9 }));
        board.Swipe(3, 0, Cell.Left);
        board.RunToRest();
        Assert.True(BoardText.Normalize(after) == board.ToString(), $"{what}:\n{board}");
        Assert.Equal(9 - flowers, Left(board));
    }

    [Fact]
    public void A_bush_gives_each_of_its_flowers_once_and_leaves_four_places()
    {
        using var board = new TestBoard("r g X / # # X / U6 # X / b r g", level => level.LevelGoals.Add(new() { ItemType = VisualTags.Bush, Count = 9 }));
        Hit(board, new(0, 1), new(1, 2));
        board.Step(5);
        // Spared for a moment.
        Hit(board, new Cell(0, 1));
        board.RunToRest();
        board.Expect("r g X / # # X / U3 # X / b r g");
        Assert.Equal(6, Left(board));
        // More feet than layers.
        Hit(board, new(0, 1), new(1, 1), new(0, 2), new(1, 2));
        board.RunToRest();
        board.Expect(". . X / . . X / r g X / b r g");
        Assert.Equal(3, Left(board));
        board.CheckPlaces();
    }

    // ---- Wheels

    static readonly Cell[] Wheel = [new(0, 0), new(1, 0), new(0, 1), new(1, 1)];

    [Fact]
    public void Three_hits_throw_a_vase_and_the_last_one_takes_the_wheel_along()
    {
        using var board = new TestBoard("# # r / W2 # g");
        for (var hits = 0; hits < 5; hits++)
        {
            Hit(board, Wheel[..(1 + hits % 4)]);
            board.RunToRest();
            Assert.Equal(hits >= 2 ? 1 : 0, board.ToString().Count(letter => letter == 'V'));
        }
        board.Expect(board[2, 0] is var item && board.World.Has<DonutItemComponent>(item) ? "# # r / W # V" : "# # V / W # g");
        Hit(board, Wheel);
        board.RunToRest();
        Assert.Equal("....VV", string.Concat(board.ToString().Where(letter => !char.IsWhiteSpace(letter)).Order()));
        board.CheckPlaces();
    }

    [Theory]
    [InlineData("# # r g b / W # y . r", "zone 3,0|4,0", "4,0", "the zone, first where an item stands")]
    [InlineData("# # X X . / W # y r .", "zone 4,0", "4,0", "the zone, also where it is empty")]
    [InlineData("# # r X X / W # y X r", "emitter 2,1", "2,1", "below an emitter")]
    [InlineData("# # r f X / W # r% r~ X", "exit 2,1", "2,1", "an exit, when nothing else is free")]
    [InlineData("# # r g X / W # X X X", "exit 2,1", "3,1", "no exit, while anything else is")]
    public void Vases_land_where_they_are_of_use(string picture, string marks, string target, string what)
    {
        using var board = new TestBoard(picture, level =>
        {
            foreach (var cell in marks.Split(' ')[1].Split('|').Select(text => text.Split(',').Select(int.Parse).ToArray()))
                if (marks.StartsWith("zone"))
                    level.WheelDropZone.Add(new() { PosX = cell[0], PosY = cell[1] });
                else if (marks.StartsWith("exit"))
                    level.LevelVaseTargets.Add(new() { PosX = cell[0], PosY = cell[1], GravX = 0, GravY = -1 });
                else
                    level.LevelEmitters.Add(new() { PosX = cell[0], PosY = cell[1] + 1, EmitterItems = [new() { ItemType = VisualTags.RedItem, Amount = 1 }] });
        });
        board.World.Get<LayerComponent>(board.World.Query<WheelCoreComponent, LayerComponent>().Single).Value = 1;
        Hit(board, Wheel);
        while (board.Board.Flights.Flying.OfType<BolideFlight>().FirstOrDefault() == null)
            board.Step();
        var vase = board.Board.Flights.Flying.OfType<BolideFlight>().Single().Target;
        Assert.True(target == $"{vase.X},{vase.Y}", $"{what}: {vase}");
        board.RunToRest();
    }

    [Fact]
    public void A_wheel_without_a_free_cell_waits()
    {
        using var board = new TestBoard("# # X / W2 # X");
        for (var hits = 0; hits < 5; hits++)
        {
            Hit(board, Wheel);
            board.Run(1);
        }
        board.Expect("# # X / W # X");
        var hand = new BoosterHand(board.Board);
        var spent = new List<bool>();
        hand.Ended += (_, isSpent) => spent.Add(isSpent);
        Assert.True(hand.Take(BoosterType.MiniHammer));
        board.Step(5);
        board.Tap(0, 0);
        Assert.Equal([false], spent);

        board.World.Add(board[2, 0], board.Board.CollectDelays.WithShortDelay);
        board.RunToRest();
        board.Expect("# # X / W # V");
        // The hits in between were lost.
        Assert.Equal(3, board.World.Get<LayerComponent>(board.World.Query<WheelCoreComponent, LayerComponent>().Single).Value);
    }

    [Theory]
    [InlineData("U5", VisualTags.Bush, 4)]
    [InlineData("W", VisualTags.Vase, 2)]
    public void A_plane_hits_one_of_the_cells(string obstacle, VisualTags goal, int layers)
    {
        using var board = new TestBoard($"# # r / {obstacle} # C", level => level.LevelGoals.Add(new() { ItemType = goal, Count = 9 }));
        PlaneHelper.BolideIniter(board.Board, new(2, 1), VisualTags.PointBomb, hasCarpet: false);
        board.RunToRest();
        Assert.Equal(layers, board.World.Get<LayerComponent>(board.World.Query<ChildrenComponent, LayerComponent>().Single).Value);
        board.CheckPlaces();
    }

    [Fact]
    public void Two_colour_bombs_hit_each_foot_but_a_wheel_once()
    {
        using var board = new TestBoard("R R C C / # # # # / U9 # W3 #");
        board.Swipe(0, 2, Cell.Right);
        board.RunToRest();
        Assert.Equal(5, board.World.Get<LayerComponent>(board.World.Query<BushItemComponent, LayerComponent>().Single).Value);
        Assert.Equal(8, board.World.Get<LayerComponent>(board.World.Query<WheelCoreComponent, LayerComponent>().Single).Value);
        board.CheckPlaces();
    }

    [Fact]
    public void Mist_protects_what_it_covers()
    {
        using var board = new TestBoard("#~2 #~2 r #~2 #~2 r #~2 #~2 / U5~2 #~2 r W~2 #~2 r ~2 #~2 / C C b r C b r C",
            level => level.TrayItems.Add(new() { PosX = 6, PosY = 1, TrayParts = [VisualTags.RedItem] }));
        board.Swipe(3, 0, Cell.Left);
        board.RunToRest();
        board.Swipe(6, 0, Cell.Left);
        board.World.System<SplitDamageDisposeSystem>().CreateDamage(new(7, 1), 0, SplitDamageType.Default, VisualTags.None, 1);
        board.RunToRest();
        // Mist beside the matches has lost a layer.
        board.Expect("~2 ~ . ~ ~ . ~ ~2 / U5~2 ~ . W~ ~ . T~ ~2 / C C . b C . b C");
        Assert.Equal(1, Colours(board));
    }

    // ---- Trays

    static TestBoard Tray(string picture, params VisualTags[] berries) => new(picture, level =>
    {
        level.TrayItems.Add(new() { PosY = level.LevelTiles.Max(tile => tile.Pos2IntY) - 1, TrayParts = [.. berries] });
        level.LevelGoals.Add(new() { ItemType = VisualTags.Tray, Count = 9 });
    });

    static int Colours(TestBoard board) => board.World.Single<DoubleItemCoreComponent>().Colours;

    [Fact]
    public void A_bomb_takes_one_berry_and_a_match_that_of_its_colour()
    {
        using var board = Tray("# # O y r / # # r c g / r r g b b", VisualTags.RedItem, VisualTags.BlueItem, VisualTags.GreenItem, VisualTags.YellowItem);
        board.Swipe(2, 1, Cell.Down);
        board.RunToRest();
        Assert.Equal((0b1110, 8), (Colours(board), Left(board)));
        board.World.Add(board.World.Query<Bomb5ItemComponent, FieldItemComponent>().Single, board.Board.CollectDelays.WithShortDelay);
        board.RunToRest();
        Assert.Equal((2, 7), (int.PopCount(Colours(board)), Left(board)));
    }

    [Fact]
    public void A_pause_between_the_match_and_its_hit_loses_no_berry()
    {
        for (var frames = 8; frames < 24; frames++)
        {
            using var board = Tray("# # C C / # # C C / r b r C / C r C C", VisualTags.RedItem);
            board.Swipe(1, 0, Cell.Up);
            board.Step(frames);
            board.Board.LifeTime.Pause();
            board.Run(1);
            board.Board.LifeTime.Play();
            board.RunToRest();
            Assert.True(Left(board) == 8, $"paused after {frames} frames:\n{board}");
        }
    }

    [Fact]
    public void An_empty_tray_leaves_four_places()
    {
        using var board = Tray("# # O / # # O / r g b", VisualTags.RedItem, VisualTags.BlueItem);
        board.Tap(2, 2);
        board.RunToRest();
        board.Expect(". . . / . . . / . . .");
        Assert.Equal(7, Left(board));
        board.CheckPlaces();
    }
}
