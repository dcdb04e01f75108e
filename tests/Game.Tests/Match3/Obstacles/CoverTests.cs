using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Obstacles;

/// Chain, ice and sand.
public class CoverTests
{
    [Theory]
    [InlineData("r% g r / b r b", "r . . / b g b", "ice matches in the colour it covers, and gives it free")]
    [InlineData("r&3 g r / b r b", "r&2 . . / b g b", "a chain with more layers holds on")]
    [InlineData("r%& g r / b r b", "r% . . / b g b", "a chain over ice")]
    [InlineData("r: g r / b r b", "r: g r / b r b", "sand matches nothing")]
    [InlineData("g:2 g r r / b r b b", "g: . . . / b g b b", "but is hurt by matches beside it")]
    [InlineData("O% g r / b r b", "O% g r / b r b", "over a bomb nothing matches")]
    public void A_match_with_covers(string before, string after, string what)
    {
        using var board = new TestBoard(before);
        board.Swipe(1, 1, Cell.Down);
        board.RunToRest();
        Assert.True(BoardText.Normalize(after) == board.ToString(), $"{what}:\n{board}");
        board.CheckPlaces();
    }

    [Fact]
    public void A_cover_that_held_can_be_matched_again()
    {
        using var board = new TestBoard("r&3 g r / b r b");
        board.Swipe(1, 1, Cell.Down);
        board.RunToRest();
        board.Expect("r&2 . . / b g b");
        foreach (var cell in new Cell[] { new(1, 1), new(2, 1) })
        {
            board.World.Add<ItemReadyForMatchingComponent>(board.Board.Factory.CreateItem(VisualTags.RedItem, cell));
            board.Board.Places.UpdatePlaceInfo(cell, isEmpty: false);
        }
        board.RunToRest();
        board.Expect("r& . . / b g b");
    }

    [Fact]
    public void Ice_falls_and_chains_hold()
    {
        using var board = new TestBoard("r% g& b: / . . .");
        board.RunToRest();
        board.Expect(". g& b: / r% . .");
        foreach (var x in new[] { 0, 1, 2 })
            board.Swipe(x, x == 0 ? 0 : 1, Cell.Right);
        board.RunToRest();
        board.Expect(". g& b: / r% . .");
    }

    [Fact]
    public void Carpet_gets_under_the_last_layer_of_ice_and_chains_but_never_under_sand()
    {
        using var board = new TestBoard("r% g%2 b& y&2 r: g:2");
        Assert.Equal([false, true, false, true, true, true], Enumerable.Range(0, 6).Select(x => board.World.Has<CarpetBlockerComponent>(board[x, 0])));
        for (var x = 0; x < 6; x++)
            board.World.Add(board[x, 0], board.Board.CollectDelays.WithShortDelay);
        board.RunToRest();
        board.Expect("r g% b y& r g:");
        Assert.Equal([false, false, false, false, false, true], Enumerable.Range(0, 6).Select(x => board.World.Has<CarpetBlockerComponent>(board[x, 0])));
    }
}
