using System.Numerics;
using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Bombs;

public class ComboTests
{
    /// Seven by seven cells without any match, with a pair in the middle row: the left one at (2, 3), the right one at (3, 3).
    static TestBoard Middle(string left, string right) => new($"""
        r g b y c v r
        b y c v r g b
        c v r g b y c
        r g {left} {right} c v r
        b y c v r g b
        c v r g b y c
        r g b y c v r
        """);

    /// Cells whose items are asked to go, before anything has fallen.
    static HashSet<Cell> Struck(TestBoard board, float seconds = 1.2f)
    {
        var struck = new HashSet<Cell>();
        for (var frame = 0; frame < seconds / TestBoard.Frame; frame++)
        {
            board.Step();
            foreach (var place in board.World.Query<FieldPlaceComponent, CollectDelayComponent, PositionComponent>())
                struck.Add(board.World.Get<PositionComponent>(place).Position);
        }
        return struck;
    }

    static void ExpectRest(TestBoard board)
    {
        board.RunToRest();
        board.CheckPlaces();
        Assert.Equal(29, board.MovesLeft);
        Assert.True(board.World.Query(Match.Everything.Any<ComboComponent, ExplosionComponent, RainbowAnimationStartComponent>()
            .Any<RainbowMarkComponent, RainbowMarkBombComponent>()).IsEmpty);
    }

    [Theory]
    [InlineData(2, 1, 3, "dragged to the right")]
    [InlineData(3, -1, 2, "dragged to the left")]
    public void Two_area_bombs_make_a_larger_one_where_the_dragged_one_went(int from, int way, int to, string what)
    {
        using var board = Middle("O", "O");
        board.Swipe(from, 3, new(way, 0));
        var expected = BombAreaHelper.ComboBombArea.Cells.ToArray().Select(c => new Cell(to, 3) + c.Offset).Where(board.Board.Matrix.ContainsCell).ToHashSet();
        Assert.True(expected.SetEquals(Struck(board, 0.6f)), what);
        ExpectRest(board);
    }

    [Theory]
    [InlineData("H", "O", 2, 1, 3)]
    [InlineData("O", "I", 2, 1, 3)]
    [InlineData("I", "O", 3, -1, 2)]
    public void A_rocket_and_a_bomb_clear_three_rows_and_three_columns(string left, string right, int from, int way, int to)
    {
        using var board = Middle(left, right);
        board.Swipe(from, 3, new(way, 0));
        var struck = Struck(board);
        // All but the cell from which they leave.
        Assert.Equal(7 * 3 * 2 - 9 - 1, struck.Count);
        Assert.All(struck, cell => Assert.True(Math.Abs(cell.X - to) <= 1 || Math.Abs(cell.Y - 3) <= 1));
        ExpectRest(board);
    }

    [Fact]
    public void Two_rockets_clear_row_and_column_whatever_their_own()
    {
        using var board = Middle("H", "H");
        board.Swipe(2, 3, Cell.Right);
        while (board.World.Query<RocketBolideVisualComponent>().IsEmpty)
            board.Step();
        Assert.Equal(8, board.World.Query<RocketBolideVisualComponent>().Count);
        var struck = Struck(board);
        Assert.Equal(12, struck.Count);
        Assert.All(struck, cell => Assert.True(cell.X == 3 || cell.Y == 3));
        ExpectRest(board);
    }

    [Fact]
    public void Two_colour_bombs_clear_the_board_in_a_wave()
    {
        using var board = Middle("R", "R");
        board.Swipe(2, 3, Cell.Right);
        var requested = board.World.Query<CollectHandlerComponent, PositionComponent>();
        while (requested.IsEmpty)
            board.Step();
        Assert.Equal(49, requested.Count);
        var start = board.Board.Settings.GetParam(M3Setting.RainbowComboStartDelay, 2);
        foreach (var item in requested)
        {
            var way = board.World.Get<PositionComponent>(item).Position - new Cell(3, 3);
            Assert.Equal(start + 0.04f * new Vector2(way.X, way.Y).Length(), board.World.Get<CollectHandlerComponent>(item).Delta, 0.0001f);
        }
        ExpectRest(board);
        Assert.Equal(49, board.World.Query<FieldPlaceEmptyComponent>().Count);
    }

    [Theory]
    [InlineData("A", "A", 9, VisualTags.PointBomb, VisualTags.PointBomb, VisualTags.PointBomb)]
    [InlineData("A", "O", 5, VisualTags.Bomb)]
    [InlineData("H", "A", 5, VisualTags.RocketHorizontal)]
    [InlineData("A", "I", 5, VisualTags.RocketVertical)]
    public void Planes_take_their_partner_along(string left, string right, int struck, params VisualTags[] carried)
    {
        using var board = Middle(left, right);
        board.Swipe(2, 3, Cell.Right);
        while (board.World.Query<FlyPlaneComponent>().IsEmpty)
            board.Step();
        var planes = board.World.Query<FlyPlaneComponent, ItemSource>().ToArray();
        Assert.Equal(carried, planes.Select(plane => board.World.Get<ItemSource>(plane).VisualTag));
        Assert.All(planes, plane => Assert.Equal(new Cell(3, 3), board.World.Get<FlyPlaneComponent>(plane).StartPosition));
        Assert.Equal(struck, Struck(board, 0.25f).Count(cell => Math.Max(Math.Abs(cell.X - 3), Math.Abs(cell.Y - 3)) <= 1));
        ExpectRest(board);
    }

    [Fact]
    public void Two_pairs_swapped_at_once_both_find_their_end()
    {
        foreach (var (one, two) in new[] { ("O O", "H I"), ("R O", "R H"), ("R R", "O H"), ("R R", "R R"), ("R H", "R I"), ("R O", "R r"), ("R b", "R r"), ("A A", "R A"), ("A O", "H A") })
        {
            using var board = new TestBoard($"r g b y c v / g b y c v r / b {one} {two} v / y c v r g b / c v r g b y");
            board.Board.PlayerInput.OnSwipeAction += (_, _) => board.World.Create(new PositionComponent(new(3, 2)), new SwipeComponent(Cell.Right));
            board.Swipe(1, 2, Cell.Right);
            board.RunToRest();
            board.CheckPlaces();
            Assert.All(board.World.Query<FieldItemComponent, IItemView>().ToArray(), item => Assert.True(board.View(item).IsVisible, $"{one} and {two}"));
            Assert.True(board.World.Query(Match.AnyOf(ComponentType.Of<RainbowAnimationStartComponent>(), ComponentType.Of<ExplosionComponent>(), ComponentType.Of<RainbowMarkBombComponent>())).IsEmpty);
        }
    }

    public static TheoryData<string> Pairs => [.. from one in "OHIAR" from another in "OHIARr" select $"{one} {another}"];

    [Theory, MemberData(nameof(Pairs))]
    public void Each_bomb_counts_once_for_the_goal_of_its_kind(string pair)
    {
        (char Letter, VisualTags Kind)[] kinds =
            [('O', VisualTags.Bomb), ('H', VisualTags.RocketHorizontal), ('I', VisualTags.RocketVertical), ('A', VisualTags.Boomerang), ('R', VisualTags.Rainbow)];
        using var board = new TestBoard($"X9 X9 X9 X9 / X9 {pair} X9 / X9 X9 X9 X9", level =>
            level.LevelGoals.AddRange(kinds.Select(kind => new LevelGoalScheme { ItemType = kind.Kind, Count = 50 })));
        board.Swipe(1, 1, Cell.Right);
        board.RunToRest();
        var counted = kinds.SelectMany((kind, index) => Enumerable.Repeat(kind.Letter, 50 - M3GoalsHelper.GetGoalStateInfo(board.Board, index).Amount));
        Assert.Equal(pair.Where(char.IsUpper).Order(), counted.Order());
    }
}
