namespace Cloudlift.Game.Tests.Match3;

public class BoardTextTests
{
    [Theory]
    [InlineData("r g b / y c v / f O I / H A R")]
    [InlineData("X3 S . / _ r% b%2 / g&3 y: V")]
    [InlineData("# # r / W4 # P / # # ., / U # v,")]
    [InlineData("L C2 B3 / F r~ G2")]
    public void A_board_is_written_as_it_was_drawn(string picture)
    {
        using var board = new TestBoard(picture);
        board.Expect(picture);
    }
}
