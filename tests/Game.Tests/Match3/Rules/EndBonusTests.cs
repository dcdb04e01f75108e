/*
 * Checks how a won level is wound up: moves that are left turn into bombs, the bombs go off by
 * themselves, and the end comes whatever the board holds. Once an EndBonus exists the moves start
 * to turn, and Play then calls Proceed before each step until it returns true. Other tests leave
 * EndBonus out and put MovesToBombsComponent or BombAutoActivationComponent into the world
 * themselves. The last tests are about boosters that are bought or taken along: where they may
 * appear, and that they keep off cells which something else is about to change.
 */
using Cloudlift.Game.Library;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Rules;

public class EndBonusTests
{
    const string Field = "r g b y / g b y r / b y r g / y r g b";

    [Fact]
    public void Moves_that_are_left_become_bombs_of_each_kind_and_all_of_them_go_off()
    {
        using var board = new TestBoard(Field, level => level.LevelMoves = 5);
        board.World.Create(new BoosterRewardReadyComponent());
        var end = new EndBonus(board.Board);
        // The query is kept and counted again at several moments, so each Count shows the board as
        // it is then.
        var bombs = board.World.Query<BombTypeComponent, FieldItemComponent>();
        // A move leaves its counter first, and is a bomb where it lands.
        board.Run(0.1f);
        Assert.Equal((0, 4), (bombs.Count, board.Board.Mission.MovesCount));
        board.Run(1.5f);
        Assert.True(board.World.Query<MovesToBombsComponent>().IsEmpty);
        Assert.Equal((5, 0), (bombs.Count, board.Board.Mission.MovesCount));
        // The kinds take turns, so five moves give two planes, two bombs and one rocket.
        Assert.Equal((2, 2, 1), (board.World.Query<PlaneComponent, FieldItemComponent>().Count, board.World.Query<Bomb5ItemComponent, FieldItemComponent>().Count, board.World.Query<RocketComponent, FieldItemComponent>().Count));

        Play(board, end, atMost: 20);
        Assert.True(bombs.IsEmpty);
        board.RunToRest();
        board.CheckPlaces();
    }

    static void Play(TestBoard board, EndBonus end, float atMost)
    {
        // The limit is counted in game time, one frame per step. Proceed is asked first, so an
        // ending that is already over takes no further step.
        for (var left = atMost; !end.Proceed(); left -= TestBoard.Frame)
        {
            Assert.True(left > 0, $"bombs still go off after {atMost} s:\n{board}");
            board.Step();
        }
    }

    /// Of three colours that keep falling in, some always line up.
    [Theory]
    [InlineData(1)]
    [InlineData(4)]
    [InlineData(5)]
    public void Bombs_do_not_make_bombs_for_ever(int seed)
    {
        using var board = new TestBoard(string.Join(" / ", Enumerable.Repeat("? ? ? ? ? ? ? ?", 8)), level =>
        {
            TestBoard.Refill(level);
            // This leaves the first three emitters and needs at least that many in the list.
            level.LevelCommonEmitters.RemoveRange(3, level.LevelCommonEmitters.Count - 3);
        }, seed);
        board.World.Create(new BoosterRewardReadyComponent());
        // Nine moves become bombs without an EndBonus. The three seconds that follow let them land
        // before they are set off.
        board.World.Create(new MovesToBombsComponent(9));
        board.Run(3);
        board.World.Create(new BombAutoActivationComponent());
        board.Run(25);
        // The component goes once there is nothing more to set off. If it is still there after 25
        // s, the bombs keep making new ones.
        Assert.True(board.World.Query<BombAutoActivationComponent>().IsEmpty);
    }

    /// More moves than items, none at all, and no bomb to set off: it ends all the same.
    [Theory]
    [InlineData("r g", 9)]
    [InlineData("r g", 0)]
    [InlineData(". .", 3)]
    public void The_end_comes_whatever_the_board_holds(string field, int moves)
    {
        using var board = new TestBoard(field);
        board.World.Create(new BoosterRewardReadyComponent());
        // The count is set before EndBonus is created, so that the ending starts from this number
        // of moves.
        board.Board.Mission.OnMissionMovesChanged(moves);
        Play(board, new EndBonus(board.Board), atMost: 20);
    }

    [Fact]
    public void A_bomb_that_a_gift_has_covered_meanwhile_still_goes_off()
    {
        // The gift box takes the empty cell between the plane and the bomb, and holds a single ice
        // that can land on a piece still waiting to go off.
        using var board = new TestBoard("A . O y H / X X X X X", level => level.GiftBoxes.Add(
            new() { PosX = 1, PosY = 1, Area = 1, GiftBoxDrop = [new() { ItemType = VisualTags.Ice, AmountMin = 1, AmountMax = 1 }] }));
        board.World.Create(new BombAutoActivationComponent());
        board.Run(10);
        Assert.True(board.World.Query<BombAutoActivationComponent>().IsEmpty, board.ToString());
        board.CheckPlaces();
    }

    [Fact]
    public void Bought_bombs_leave_the_cell_alone_to_which_a_vase_flies()
    {
        using var board = new TestBoard("r X");
        board.World.Create(new BoosterRewardReadyComponent());
        // The vase is on its way to (0, 0), which holds the one piece that a plane could replace.
        // The cell has to count as taken while the vase is still in the air.
        board.World.System<DeliverySystem>().Send(BolideKind.Vase, new(1, 0), board[0, 0], VisualTags.Vase);
        board.Board.Mission.AddItems([RebuyRewardType.Plane]);
        board.RunToRest();
        board.Expect("V X");
    }

    [Fact]
    public void Bought_bombs_leave_alone_what_is_being_swapped()
    {
        using var board = new TestBoard("r g X y");
        board.World.Create(new BoosterRewardReadyComponent());
        // While r and g change places, y is the one piece that is free. So one of the two planes
        // appears, and the swap, which makes no match, goes back: "r g X A".
        board.Swipe(0, 0, Cell.Right);
        board.Board.Mission.AddItems([RebuyRewardType.Plane, RebuyRewardType.Plane]);
        board.RunToRest();
        board.CheckPlaces();
        board.Expect("r g X A");
    }

    /// The designer's marks hold for what is taken along, not for what is bought later.
    [Fact]
    public void Boosters_appear_where_the_level_wants_them()
    {
        using var board = new TestBoard(Field, level =>
        {
            // The bottom row allows boosters and the other rows are protected, so a booster above
            // y = 0 would have ignored the marks.
            foreach (var tile in level.LevelTiles)
                tile.Booster = (int)(tile.Pos2IntY == 0 ? BoosterSpawnFlags.Allow : BoosterSpawnFlags.Protect);
        });
        board.World.Create(new BoosterRewardComponent(BoosterType.RocketComponent));
        board.World.Create(new BoosterRewardComponent(BoosterType.RainbowBombComponent));
        board.Run(0.1f);
        Assert.True(board.World.Query<BombTypeComponent, FieldItemComponent>().IsEmpty, "the level has not been shown yet");
        board.World.Create(new BoosterRewardReadyComponent());
        board.Run(0.2f);
        // Whatever is not a simple item is taken for a bomb, which works because Field holds
        // nothing but plain pieces. The two rewards make three bombs together.
        var bombs = board.World.Query<FieldItemComponent, PositionComponent>().ToArray().Where(item => !board.World.Has<SimpleItemComponent>(item)).ToArray();
        Assert.Equal(3, bombs.Length);
        Assert.All(bombs, bomb => Assert.Equal(0, board.World.Get<PositionComponent>(bomb).Position.Y));
    }

    [Fact]
    public void What_is_won_and_what_is_taken_along_never_take_the_same_place()
    {
        // Five boosters come to five cells, so each cell is needed. Two boosters in one place
        // would leave fewer than five.
        using var board = new TestBoard("r g b y r", seed: 2);
        board.Board.Mission.AddItems([RebuyRewardType.Rocket, RebuyRewardType.Bomb, RebuyRewardType.RainbowBomb]);
        board.World.Create(new BoosterRewardComponent(BoosterType.RocketComponent));
        board.Run(0.1f);
        board.World.Create(new BoosterRewardReadyComponent());
        board.Run(0.2f);
        Assert.Equal(5, board.World.Query<BombTypeComponent, FieldItemComponent>().Count);
    }
}
