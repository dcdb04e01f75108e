using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Mechanics;

public class SwapTests
{
    [Fact]
    public void A_swap_that_lines_up_three_collects_them_and_costs_a_move()
    {
        using var board = new TestBoard("g r / r g / r b");
        board.Swipe(1, 2, Cell.Left);
        board.RunToRest();
        board.Expect(". . / . g / g b");
        Assert.Equal(29, board.MovesLeft);
    }

    [Fact]
    public void A_swap_without_a_match_comes_back_and_costs_nothing()
    {
        using var board = new TestBoard("r g / g b");
        board.Swipe(0, 0, Cell.Up);
        board.RunToRest();
        board.Expect("r g / g b");
        Assert.Equal(30, board.MovesLeft);
    }
}
