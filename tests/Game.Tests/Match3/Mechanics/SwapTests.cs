using Cloudlift.Engine.Chance;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Mechanics;

public class SwapTests
{
    [Fact]
    public void A_swap_without_a_match_comes_back_and_costs_nothing()
    {
        using var board = new TestBoard("r g / g b");
        board.Swipe(0, 0, Cell.Up);
        Assert.Equal(2, board.World.Query<SwipeToComponent>().Count);
        board.RunToRest();
        board.Expect("r g / g b");
        Assert.Equal(30, board.MovesLeft);
    }

    [Theory]
    [InlineData("r g r / b r b", "three in a row")]
    [InlineData("r g r r / b r b _", "four of which one may still fall")]
    public void A_match_is_found_however_slow_the_machine(string picture, string what)
    {
        using var board = new TestBoard(picture);
        if (board[3, 1] is { IsNull: false } falling)
            board.World.Add<ItemMovingComponent>(falling);
        board.Swipe(1, 0, Cell.Up);
        for (var i = 0; i < 30; i++)
            board.Board.Update(0.15f);
        Assert.True(board.MovesLeft == 29, what);
    }

    [Theory]
    [InlineData("r g / _ b", 0, 1, 0, -1, "into a hole")]
    [InlineData("r g / _ b", 0, 0, 0, 1, "from a hole")]
    [InlineData("r g / _ b", 1, 1, 1, 0, "out of the board")]
    [InlineData("r X / _ b", 0, 1, 1, 0, "with a box")]
    [InlineData("r& g / _ b", 1, 1, -1, 0, "with a chained piece")]
    [InlineData("r g / _ b", 40, -7, 1, 0, "far outside")]
    public void Some_swipes_do_nothing(string picture, int x, int y, int dx, int dy, string what)
    {
        using var board = new TestBoard(picture);
        board.Swipe(x, y, new(dx, dy));
        Assert.True(board.World.Query<SwipeToComponent>().IsEmpty, what);
        board.RunToRest();
        board.Expect(picture);
    }

    [Fact]
    public void Nothing_is_swapped_across_a_wall()
    {
        const string Start = "g r g / r b r";
        using var board = new TestBoard(Start, level => level.LevelWalls.Add(new() { PosIntX = 1, PosIntY = 1, EndIntX = 2, EndIntY = 1 }));
        board.Swipe(1, 1, Cell.Down);
        board.RunToRest();
        board.Expect(Start);
    }

    [Fact]
    public void A_piece_can_go_into_an_empty_cell_if_it_finds_a_match_there()
    {
        // Cupids carry the upper row.
        using var board = new TestBoard("r r . r / C C C C", level => level.LevelMoves = 1);
        board.Swipe(3, 1, Cell.Left);
        board.RunToRest();
        board.Expect(". . . . / C C C C");
        Assert.Equal(0, board.MovesLeft);
        Assert.True(board.Board.Places.IsPlaceEmpty(new Cell(3, 1)));
    }

    [Fact]
    public void Whatever_a_hasty_player_does_every_cell_keeps_one_piece()
    {
        Cell[] ways = [Cell.Up, Cell.Right, Cell.Down, Cell.Left];
        var random = new RandomHelper();
        random.Restart(5);
        for (var game = 1; game <= 8; game++)
        {
            using var board = new TestBoard("""
                ? ? ? ? ? ? ?
                ? ? ? _ ? ? ?
                ? ? ? ? ? X ?
                ? ? ? ? ? ? ?
                ? _ ? ? ? ? ?
                ? ? ? ? ? ? ?
                ? ? ? ? ? ? ?
                """, level => { TestBoard.Refill(level); level.LevelMoves = 1000; }, game);
            // Two more at the same moment, somewhere else.
            board.Board.PlayerInput.OnSwipeAction += (_, _) => { Swipe(); Swipe(); };
            for (var frame = 0; frame < 600; frame++)
                board.Swipe(random.Next(9) - 1, random.Next(9) - 1, ways[random.Next(4)]);
            Assert.True(board.MovesLeft < 1000);
            board.RunToRest();
            board.CheckPlaces();

            void Swipe() => board.World.Create(new PositionComponent(new(random.Next(9) - 1, random.Next(9) - 1)), new SwipeComponent(ways[random.Next(4)]));
        }
    }

    [Fact]
    public void A_new_bomb_that_is_moved_at_once_finds_its_cell_free_when_it_comes_back()
    {
        using var board = new TestBoard("r r r r b . / C C C C r C", level =>
        {
            level.LevelCommonEmitters.Add(new() { ItemType = VisualTags.GreenItem, Amount = 100 });
            level.LevelEmitters.Add(new() { PosX = 4, PosY = 2 });
        });
        board.Swipe(4, 0, Cell.Up);      // five in a row: a colour bomb at (4, 1)
        board.Step(14);
        board.Swipe(4, 1, Cell.Right);   // into the empty cell, and back
        board.RunToRest();
        board.CheckPlaces();
    }

    [Fact]
    public void A_bomb_that_is_flicked_and_tapped_costs_one_move()
    {
        using var board = new TestBoard("r O r / b r b / g b y");
        board.Swipe(1, 2, Cell.Right);
        board.Step(3);
        board.Tap(1, 2);
        board.RunToRest();
        Assert.Equal(29, board.MovesLeft);
    }

    [Theory]
    [InlineData("b b c b b / r g r c c / b r b c b", 1, 0, 0, 1)]
    [InlineData("b b c b b / r O O c c / b r b c b", 1, 1, 1, 0)]
    public void A_pause_changes_nothing(string picture, int x, int y, int right, int up)
    {
        string Play(int? pauseAfter)
        {
            using var board = new TestBoard(picture);
            board.Swipe(x, y, new(right, up));
            if (pauseAfter is { } frames)
            {
                board.Step(frames);
                board.Board.LifeTime.Pause();
                board.Step(60);
                board.Board.LifeTime.Play();
            }
            board.RunToRest();
            return $"{board.MovesLeft} moves left\n{board}";
        }
        var without = Play(null);
        for (var frames = 0; frames < 16; frames++)
            Assert.Equal(without, Play(frames));
    }
}
