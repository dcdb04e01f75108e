using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Mechanics;

public class MatchingTests
{
    // The red piece that is missing comes up from below, or in from the right. Nothing stands above the figures.
    [Theory]
    [InlineData("r g r / b r b", 1, 0, 0, 1, ". . . / b g b", "three in a row")]
    [InlineData("r r g r / b b r b", 2, 0, 0, 1, ". . I . / b b g b", "four in a row: the vertical rocket")]
    [InlineData("r g / r b / g r / r b", 1, 1, -1, 0, ". g / . b / . g / H b", "four in a column: the horizontal rocket")]
    [InlineData("r r g r r / b b r b b", 2, 0, 0, 1, ". . R . . / b b g b b", "five: the colour bomb")]
    [InlineData("r r r g r r / b b g r b b", 3, 0, 0, 1, ". . . R . . / b b g g b b", "six: one colour bomb")]
    [InlineData("r r b / r g b / g r g", 1, 0, 0, 1, ". . b / . A b / g g g", "a square: the plane")]
    [InlineData("r r g / r r b / g b r", 2, 0, 0, 1, "r r g / r r r / g b b", "a square")]
    public void A_figure_leaves_its_bomb_where_the_moved_item_stands(string start, int x, int y, int dx, int dy, string end, string figure)
    {
        using var board = new TestBoard(start);
        board.Swipe(x, y, new(dx, dy));
        board.RunToRest();
        Assert.Equal((figure, BoardText.Normalize(end)), (figure, board.ToString()));
    }
}
