using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Mechanics;

public class FallingTests
{
    [Theory]
    [InlineData("r . / g b / . .", ". . / r . / g b", "straight down")]
    [InlineData("r / g / . / .", ". / . / r / g", "two at once")]
    [InlineData("_ r / _ g / . X", "_ . / _ r / g X", "past a hole, diagonally")]
    [InlineData("r g b / X X . / . . .", "r . . / X X . / . g b", "round a box")]
    [InlineData("r g b / X X X / . . .", "r g b / X X X / . . .", "not through boxes")]
    public void Items_fall_until_nothing_below_them_is_free(string before, string after, string how)
    {
        using var board = new TestBoard(before);
        board.RunToRest();
        board.Expect(after);
        Assert.True(board.LogLines.Count >= 0, how);
    }
}
