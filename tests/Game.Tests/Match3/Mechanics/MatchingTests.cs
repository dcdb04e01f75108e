using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Mechanics;

public class MatchingTests
{
    // The red piece that is missing comes up from below, or in from the right.
    [Theory]
    [InlineData("r g r / b r b", 1, 0, 0, 1, ". . . / b g b", "three in a row")]
    [InlineData("r r g r / b b r b", 2, 0, 0, 1, ". . I . / b b g b", "four in a row: the vertical rocket")]
    [InlineData("r g / r b / g r / r b", 1, 1, -1, 0, ". . / . b / g g / H b", "four in a column: the horizontal rocket")]
    [InlineData("r r g r r / b b r b b", 2, 0, 0, 1, ". . R . . / b b g b b", "five: the colour bomb")]
    [InlineData("r r r g r r / b b g r b b", 3, 0, 0, 1, ". . . R . . / b b g g b b", "six: one colour bomb")]
    [InlineData("r r b / r g b / b r g", 1, 0, 0, 1, ". . b / . A b / b g g", "a square: the plane")]
    [InlineData("r r r / r g r / b r b", 1, 0, 0, 1, ". . . / . A . / b g b", "two by three: one plane")]
    [InlineData("r g b / r b g / g r r / r b b", 0, 0, 0, 1, ". . . / g . b / O b g / g b b", "a corner: the bomb")]
    [InlineData("b r g / g r b / r g r / g r b", 1, 0, 0, 1, ". . . / b g . / g O b / g g b", "a T: the bomb")]
    public void A_figure_leaves_its_bomb_where_the_moved_item_stands(string start, int x, int y, int dx, int dy, string end, string figure)
    {
        using var board = new TestBoard(start);
        board.Swipe(x, y, new(dx, dy));
        board.RunToRest();
        Assert.Equal((figure, BoardText.Normalize(end)), (figure, board.ToString()));
        Assert.Equal(29, board.MovesLeft);
    }

    [Theory]
    [InlineData("r b / r r", "r b / r r", "three around a corner are no figure")]
    [InlineData("b r g / r r r / g r b", ". . . / b . . / g g b", "a cross leaves nothing")]
    [InlineData("r r r / r r r / r r r", ". . . / . . . / O A .", "a full block is a corner and a square")]
    [InlineData("r b g b / r g b g / r r r r", ". . . . / b . g b / O g b g", "a corner takes in the fourth of a line")]
    [InlineData("r r r r r / b b r b b / b g r g b", ". . . . . / b b . b b / b g R g b", "a T with a bar of five is a colour bomb")]
    public void Overlapping_figures_become_one(string start, string end, string what)
    {
        using var board = new TestBoard(start);
        Wake(board);
        board.RunToRest();
        Assert.Equal((what, BoardText.Normalize(end)), (what, board.ToString()));
    }

    [Fact]
    public void A_line_waits_for_the_falling_item_that_makes_it_longer()
    {
        using var board = new TestBoard("_ _ _ r / r r r .");
        Wake(board);
        board.RunToRest();
        board.Expect("_ _ _ . / . . . I");
    }

    [Fact]
    public void A_reward_never_appears_on_the_ice_that_completes_its_line()
    {
        using var board = new TestBoard("_ _ r% _ / r r . r");
        board.RunToRest();
        board.Expect("_ _ . _ / I . r .");
        board.CheckPlaces();
    }

    [Fact]
    public void A_line_that_has_waited_in_vain_is_matched_as_it_is()
    {
        using var board = new TestBoard("r r r r");
        board.World.Add<ItemMovingComponent>(board[3, 0]);
        Wake(board);
        board.Run(0.4f);
        Assert.Equal(3, board.World.Query<ItemInWaitingGroupComponent>().Count);
        board.Run(0.6f);
        board.World.Remove<ItemMovingComponent>(board[3, 0]);
        board.RunToRest();
        board.Expect(". . . r");
    }

    [Fact]
    public void What_a_bomb_takes_out_of_a_waiting_line_is_not_matched_any_more()
    {
        using var board = new TestBoard("r r r r r");
        board.World.Add<ItemMovingComponent>(board[4, 0]);
        Wake(board);
        board.Step(3);
        board.World.Add(board[3, 0], new CollectHandlerComponent(5));
        board.World.Add(board[2, 0], new CollectHandlerComponent(5));
        board.Run(2);
        Assert.True(board.World.Query<ItemInWaitingGroupComponent>().IsEmpty);
        board.World.Remove<ItemMovingComponent>(board[4, 0]);
        board.RunToRest();
        board.Expect("r r . . r");
    }

    /// As if everything had just come to rest.
    static void Wake(TestBoard board)
    {
        foreach (var item in board.World.Query<FieldItemComponent, PositionComponent>())
            board.World.Add<ItemReadyForMatchingComponent>(item);
    }
}
