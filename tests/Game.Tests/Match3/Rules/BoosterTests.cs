/*
 * Checks what the hammers and the gloves do to a board, and whether the player is charged for
 * them. Take starts a booster through BoosterEventBridge and returns a list that fills later: true
 * when the booster is spent, false when the player keeps it. The tests therefore read the list
 * after the tap or swipe. Pictures have the top row first, while y counts from the bottom. Several
 * tests catch the board in a passing state, such as a match that is still being cleared, so their
 * step counts are part of what is tested.
 */
using Cloudlift.Game.Library;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3;

public class BoosterTests
{
    const BoosterType Mini = BoosterType.MiniHammer, Hammer = BoosterType.Hammer, Gloves = BoosterType.Gloves;

    /// What a booster does to the middle cell of a board without matches; "back" is a booster that the player keeps.
    [Theory]
    [InlineData(Mini, "g r b / r b g / g r b", "g . b / r r g / g r b", "")]
    [InlineData(Mini, "g r b / r b~ g / g r b", "g r b / r b g / g r b", "only the mist")]
    [InlineData(Mini, "g r b / r b%2 g / g r b", "g r b / r b% g / g r b", "")]
    [InlineData(Mini, "g r b / r X3 g / g r b", "g r b / r X2 g / g r b", "")]
    [InlineData(Mini, "r . g / g r b", "r . g / g r b", "back")]
    [InlineData(Mini, "g r b / r V g / g r b", "g r b / r V g / g r b", "back")]
    [InlineData(Hammer, "g r b / r b g / g r b", ". . . / g . . / g b b", "")]
    [InlineData(Hammer, "g X2 b / r V g / X r~ b", ". X . / g V b / X r b", "")]
    [InlineData(Hammer, "r . g / g r b", "r . g / g r b", "back")]
    public void Hammers_hit_what_is_tapped(BoosterType booster, string picture, string after, string comment)
    {
        // The large hammer clears the row and the column through the tapped cell. In the first
        // picture four corner pieces remain, and one b slides into the emptied middle column: "g .
        // . / g b b". A vase withstands both hammers, but the large one is spent all the same
        // because it hits other things too.
        using var board = new TestBoard(picture);
        board.Step(30);
        var spent = Take(board, booster);
        board.Tap(1, 1);
        // A tap in the same step as Take decides nothing yet. Three steps later the same tap
        // counts and brings the single answer.
        Assert.Equal([], spent);
        board.Step(3);
        board.Tap(1, 1);
        Assert.Equal([comment != "back"], spent);
        board.RunToRest();
        board.Expect(after);
        // A hammer costs no move, and whether it was spent or given back, no active booster may
        // stay behind.
        Assert.Equal(30, board.MovesLeft);
        Assert.True(board.World.Query<BoosterActiveComponent>().IsEmpty);
    }

    /// A tap in the middle, or a swipe from there to the right.
    [Theory]
    [InlineData("g r y / r b g / g r b", "g r y / r g b / g r b", "")]
    [InlineData("g b y / r y b / g b r", ". . . / r g y / g y r", "matches")]
    [InlineData("g r b / r b X / g r b", "g r b / r b X / g r b", "back")]
    [InlineData("r b . / g r b", "r b . / g r b", "back")]
    [InlineData("g r b / r b g~ / g r b", "g r b / r b g~ / g r b", "back")]
    [InlineData("g r b / r b g / g r b", "g r b / r b g / g r b", "wall")]
    public void Gloves_swap_neighbours_without_a_move(string picture, string after, string comment)
    {
        using var board = new TestBoard(picture, level =>
        {
            // The wall runs from (2, 1) up to (2, 2), on the line between columns 1 and 2 beside
            // the middle cell, so it bars the swipe to the right.
            if (comment == "wall")
                level.LevelWalls.Add(new() { IsVertical = true, PosIntX = 2, PosIntY = 1, EndIntX = 2, EndIntY = 2 });
        });
        board.Step(30);
        var spent = Take(board, Gloves);
        board.Step(5);
        board.Tap(1, 1);
        // With the gloves a tap alone leaves the matter open. The swipe below brings the answer at
        // once, before another step is run.
        Assert.Equal([], spent);
        board.Swipe(1, 1, Cell.Right);
        Assert.Equal([comment is "" or "matches"], spent);
        Assert.Equal(comment is "wall" or "back", board.View(board[1, 1]).Playing == "Shake");
        board.RunToRest();
        board.Expect(after);
        Assert.Equal(30, board.MovesLeft);
    }

    [Fact]
    public void Who_has_all_but_won_keeps_the_booster()
    {
        using var board = new TestBoard("g r r / r b g / g v b", level => level.LevelGoals.Add(new() { ItemType = VisualTags.RedItem, Count = 3 }));
        // The r goes up and completes r r r in the top row, which is the whole goal. The hammer
        // taken 0.4 s later has nothing left to help with, so the tap gives false.
        board.Swipe(0, 1, Cell.Up);
        board.Run(0.4f);
        var spent = Take(board, Mini);
        board.Run(0.1f);
        board.Tap(2, 0);
        Assert.Equal([false], spent);
    }

    /// The chain has the colour of its piece, and isn't what is asked for.
    [Fact]
    public void A_hit_on_the_chain_over_the_last_piece_wins_nothing_yet()
    {
        using var board = new TestBoard("g r& b / b g y", level => level.LevelGoals.Add(new() { ItemType = VisualTags.RedItem, Count = 1 }));
        var spent = new List<bool>();
        for (var hit = 0; hit < 2; hit++)
        {
            // Each round takes a new hammer, so the list checked below belongs to the second one,
            // aimed at the b in the corner. True there shows that breaking the chain was not
            // counted as the red that the goal wants.
            spent = Take(board, Mini);
            board.Step(3);
            board.Tap(1 + hit, 1);
        }
        Assert.Equal([true], spent);
        board.RunToRest();
        board.Expect("g r . / b g y");
    }

    /// A match beside it has hit the mist a moment ago, so that it feels nothing. A flower bed would never go otherwise.
    [Theory]
    [InlineData("C3")]
    [InlineData("B3")]
    public void The_small_hammer_takes_nothing_from_under_mist(string thing)
    {
        using var board = new TestBoard($"r g y c / g r r {thing}~3 / c y g y");
        board.Step(30);
        // The r comes down into the middle row and makes r r r right beside the covered thing in
        // column 3.
        board.Swipe(0, 2, Cell.Down);
        board.Step(9);
        Take(board, Mini);
        board.Step(3);
        board.Tap(3, 1);
        board.RunToRest();
        // This is the fourth cell of the second printed row. It must still begin with the full
        // count, such as "C3~": the mist may have lost layers, the thing under it none.
        Assert.StartsWith(thing + "~", board.ToString().Split('\n')[1].Split(' ')[3]);
    }

    /// Its last ice has gone, and the board is still falling.
    [Fact]
    public void Who_has_all_but_left_a_room_keeps_the_booster()
    {
        using var board = new TestBoard("""
            g r% r b
            r b g y
            b y b g
            y b g% b
            """, level =>
        {
            TestBoard.Refill(level);
            (level.FrameScheme.SizeX, level.FrameScheme.SizeY) = (4, 2);
            // The upper two rows are frame 0 and the lower two are frame 1, with one ice in each.
            level.FrameScheme.Frames.AddRange([new() { PosY = 2 }, new() { PosY = 0 }]);
            level.LevelGoals.Add(new() { ItemType = VisualTags.Ice, Count = 2 });
        });
        board.Run(1);
        // The r moves up beside the iced r and completes r r r, which breaks the only ice of frame
        // 0.
        board.Swipe(0, 2, Cell.Up);
        var refused = 0;
        // The "is var" pattern holds for any value and just names the entity. The loop runs until
        // the first frame is no longer the active one.
        for (var frame = 0; board.World.Query<ActiveFrameComponent>().Single is var active && board.World.Get<ActiveFrameComponent>(active).Id == 0; frame++)
        {
            Assert.True(frame < 600, board.ToString());
            if (!Frames.IsDone(board.Board))
            {
                board.Step();
                continue;
            }
            var spent = Take(board, Hammer);
            board.Step(3);
            board.Tap(3, 3);
            Assert.Equal([false], spent);
            refused++;
        }
        // Without this the test would also pass if the room had been left before a single hammer
        // was tried.
        Assert.True(refused > 0);
    }

    [Fact]
    public void While_the_board_is_mixed_there_is_nothing_to_hit()
    {
        // On two by two cells no swap can line up three, so the board has to be mixed.
        using var board = new TestBoard("r g / b y") { IsMixed = true };
        var hand = new BoosterHand(board.Board);
        for (var left = 600; !board.Board.Mission.IsShuffling && left > 0; left--)
            board.Step();
        Assert.True(board.Board.Mission.IsShuffling);
        Assert.False(hand.Take(Mini));
    }

    static List<bool> Take(TestBoard board, BoosterType booster)
    {
        var spent = new List<bool>();
        // The test keeps just the list, not the bridge. The callback adds to that same list
        // whenever the booster is decided.
        _ = new BoosterEventBridge(board.Board, BoosterHelper.BoosterDictionary[booster], spent.Add);
        return spent;
    }
}
