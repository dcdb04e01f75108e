using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Mechanics;

public class MoveSearchTests
{
    /// A dash is an item that matches nothing, a wall stands at the left of (x, y).
    static TestBoard Rest(string picture, params (int X, int Y)[] walls)
    {
        var board = new TestBoard(picture, level =>
        {
            foreach (var (x, y) in walls)
                level.LevelWalls.Add(new() { IsVertical = true, PosIntX = x, PosIntY = y, EndIntX = x, EndIntY = y + 1 });
        });
        board.Run(0.5f);
        return board;
    }

    /// The item to swap with its direction, then the others of the move.
    static string Found(TestBoard board)
    {
        var hinted = board.World.Query<HasMoveComponent, PositionComponent>().ToArray()
            .Select(item => (board.World.Get<PositionComponent>(item).Position, Way: board.World.Get<HasMoveComponent>(item).SwipeDirection))
            .OrderBy(item => item.Way == Cell.Zero).ThenBy(item => item.Position.X).ThenBy(item => item.Position.Y).ToArray();
        Assert.Equal(hinted.Length > 0 ? 1 : 0, board.World.Query<HintCountdownComponent>().Count);
        return string.Join(' ', hinted.Select(item => item.Way == Cell.Zero ? $"{item.Position.X},{item.Position.Y}" : $"{item.Position.X},{item.Position.Y}>{item.Way.X},{item.Way.Y}"));
    }

    [Theory]
    // Three in a row, from each side, with the item between or at the end.
    [InlineData("r b r / g r y", "1,0>0,1 0,1 2,1")]
    [InlineData("g r y / r b r", "1,1>0,-1 0,0 2,0")]
    [InlineData("r g / b r / r y", "1,1>-1,0 0,0 0,2")]
    [InlineData("b r r / r g y", "0,0>0,1 1,1 2,1")]
    [InlineData("r / r / b / r", "0,0>0,1 0,2 0,3")]
    // The square, four, and five before four; all that the swap lines up is marked.
    [InlineData("r r / b r / r y", "0,0>0,1 0,2 1,1 1,2")]
    [InlineData("r b r r / g r y v", "1,0>0,1 0,1 2,1 3,1")]
    [InlineData("r r b r r / g y r v c", "2,0>0,1 0,1 1,1 3,1 4,1")]
    // A corner before the line of three on its way.
    [InlineData("g r c b y / b r y g c / r g r r v / v b r g y", "0,1>1,0 1,2 1,3 2,1 3,1")]
    public void The_best_swap_is_found(string picture, string expected)
    {
        using var board = Rest(picture);
        Assert.Equal(expected, Found(board));
    }

    [Fact]
    public void A_wall_stops_the_swap_but_not_the_line()
    {
        // The red at the left would go right; the line above has a wall between its reds.
        using var blocked = Rest("b r / r g / y r", (1, 1));
        Assert.Equal("", Found(blocked));
        using var lined = Rest("r b r / g r y", (1, 1));
        Assert.Equal("1,0>0,1 0,1 2,1", Found(lined));
    }

    [Theory]
    [InlineData("r b& r / g r y", "")] // what hangs in chains can't be swapped
    [InlineData("r . r / g r y", "1,0>0,1 0,1 2,1")]  // an empty cell can be moved into
    [InlineData("r b g / g O y", "1,0")] // a bomb can be tapped
    [InlineData("r b r / g r O", "1,0>0,1 0,1 2,1")]
    public void Only_what_the_player_could_do_counts(string picture, string expected)
    {
        using var board = Rest(picture);
        Assert.Equal(expected, Found(board));
        Assert.Equal(expected.Length == 0, !board.World.Query<HasNoMoveComponent>().IsEmpty);
    }

    [Fact]
    public void A_tutorial_points_only_at_its_own_items_and_at_once()
    {
        using var board = new TestBoard("r b r g / g r y g / y c g v", level =>
        {
            foreach (var (x, y) in new[] { (0, 2), (2, 2), (1, 1) })
                level.LevelTutorItems.Add(new() { ItemType = VisualTags.TutorialItem, PosX = x, PosY = y });
        });
        board.Step(8);
        Assert.Equal("1,1>0,1 0,2 2,2", Found(board));
        Assert.Equal(3, board.World.Query<HintShownComponent>().Count);

        DiscardTutorialHelper.DiscardHint(board.World);
        board.Step();
        Assert.Empty(board.World.Query<TutorialHintComponent>().ToArray());
    }

    [Fact]
    public void A_hint_comes_after_three_seconds_goes_after_five_more_and_comes_again()
    {
        using var board = Rest("r b r / g r y");
        var shown = board.World.Query<HintShownComponent>();
        board.Run(2.5f);
        Assert.True(shown.IsEmpty);
        board.Run(0.5f);
        Assert.Equal("Hint", board.View(board[1, 0]).Playing);
        board.Run(5);
        Assert.True(shown.IsEmpty);
        Assert.Equal("Idle", board.View(board[1, 0]).Playing);
        board.Run(3.2f);
        Assert.Equal(3, shown.Count);

        board.Swipe(0, 0, Cell.Right);
        board.Run(0.1f);
        Assert.True(shown.IsEmpty);
    }

    [Theory]
    [InlineData("r b r / g r y", "(0, 1) (2, 1) (1, 0)")]
    [InlineData("b r / r r / r y", "(0, 0) (0, 1) (1, 2)")]
    [InlineData("r r / r b / _ r", "(0, 2) (1, 2) (0, 1) (1, 0)")]
    [InlineData("r . r / g r y", "(0, 1) (2, 1) (1, 0)")]
    [InlineData("r X r / g r y", null)]
    [InlineData("r b g / g y r", null)]
    public void A_board_can_be_searched_before_it_exists(string picture, string? expected)
    {
        var rows = picture.Split(" / ").Reverse().Select(row => row.Split(' ')).ToArray();
        var matrix = new MatrixCell[rows[0].Length, rows.Length];
        for (var y = 0; y < rows.Length; y++)
            for (var x = 0; x < rows[y].Length; x++)
                matrix[x, y] = new(new(x, y), rows[y][x] == "r" ? ComponentType.Of<RedItemComponent>() : null, rows[y][x] is not ("X" or "_" or "."), rows[y][x] == ".");
        var move = new StaticMatrixSearch(matrix, new HashSet<WallsHelper.WallInfo>()).CheckMatrixRow(ComponentType.Of<RedItemComponent>());
        Assert.Equal(expected, move is null ? null : string.Join(' ', move));
    }

    [Fact]
    public void Tutorial_marks_that_hold_no_move_are_forgotten()
    {
        using var board = new TestBoard("r b r g / g r y g / y c g v", level => level.LevelTutorItems.Add(new() { ItemType = VisualTags.TutorialItem, PosX = 0, PosY = 2 })) { IsMixed = true };
        board.Board.Mission.OnStartReshuffle += () => Assert.Fail("the board has moves");
        board.Run(4);
        Assert.False(board.World.Query<HintShownComponent>().IsEmpty);
    }
}
