using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3;

public class FallingTests
{
    [Theory]
    [InlineData("r . / g b / . .", ". . / r . / g b", "straight down")]
    [InlineData("r / g / . / .", ". / . / r / g", "two at once")]
    [InlineData("_ r / _ g / . X", "_ . / _ r / g X", "past a hole, diagonally")]
    [InlineData("r g b / X X . / . . .", ". . . / X X . / r g b", "under boxes")]
    [InlineData("r g b / X X X / . . .", "r g b / X X X / . . .", "not through boxes")]
    public void Items_fall_until_nothing_below_them_is_free(string before, string after, string how)
    {
        using var board = new TestBoard(before);
        board.Run(4);
        board.Expect(after);
        Assert.True(board.LogLines.Count >= 0, how);
    }
}
