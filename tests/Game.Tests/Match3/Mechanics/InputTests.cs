using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Mechanics;

public class InputTests
{
    /// Each letter is a frame of a tenth of a second: d(own), h(eld), u(p), a for up and down again, - for nothing. The digits say over which cell, x then y.
    [Theory]
    [InlineData("d11 u11 -11", "click (1, 1)")]
    [InlineData("d11 h11 h11 u11 -11", "click (1, 1)")]
    [InlineData("d11 h11 h11 h11 h11 u11 -11", "")]
    [InlineData("d11 u11 d11 u11 -11", "click (1, 1), double (1, 1), click (1, 1)")]
    [InlineData("d11 u11 d21 u21 -11", "click (1, 1), click (2, 1)")]
    [InlineData("d11 a21 u21 -21", "click (1, 1), click (2, 1)")]
    [InlineData("d11 h21 h31 u31", "swipe (1, 1) (1, 0)")]
    [InlineData("d11 h21 a31 h32", "swipe (1, 1) (1, 0), swipe (3, 1) (0, 1)")]
    [InlineData("d11 h22", "swipe (1, 1) (0, 1)")]
    [InlineData("d11 h32", "swipe (1, 1) (1, 0)")]
    [InlineData("d11 u10", "swipe (1, 1) (0, -1)")]
    [InlineData("d11 h h21 u21", "")]
    [InlineData("d u11 -11 d h11", "")]
    [InlineData("h11 h21 u21", "")]
    public void Touches_become_gestures(string touches, string expected)
    {
        using var board = new TestBoard(". . . . / . . . . / . . . .");
        var pointer = new Finger();
        board.Board.Pointer = pointer;
        // The flick of the last frame is still there for the next one to see.
        var seen = new List<string>();
        foreach (var touch in touches.Split(' '))
        {
            pointer.Show(touch);
            board.Step();
            Note<ClickComponent>("click");
            Note<DoubleClickComponent>("double");
            Note<SwipeComponent>("swipe");
            // What was pressed or released is no news in the frames that follow.
            pointer.Rest();
            board.Run(0.08f);
        }
        Assert.Equal(expected, string.Join(", ", seen));

        void Note<T>(string name)
        {
            foreach (var gesture in board.World.Query<T, PositionComponent>())
                seen.Add($"{name} {board.World.Get<PositionComponent>(gesture).Position}{(board.World.TryGet<SwipeComponent>(gesture, out var swipe) ? " " + swipe.Direction : "")}");
        }
    }

    [Fact]
    public void While_the_board_takes_no_moves_only_the_gloves_hear_of_a_swipe()
    {
        using var board = new TestBoard("r g / g r");
        var booster = board.World.Create(new BoosterActiveComponent());
        board.Step();
        board.Swipe(0, 0, Cell.Up);
        Assert.Equal(Cell.Up, board.World.Get<SwipeGlovesComponent>(board.World.Query<SwipeGlovesComponent>().Single).Direction);
        Assert.True(board.World.Query<SwipeToComponent>().IsEmpty);

        board.World.Destroy(booster);
        board.Step();
        board.Swipe(0, 0, Cell.Up);
        Assert.Equal(2, board.World.Query<SwipeToComponent>().Count);
    }

    [Fact]
    public void The_last_move_cannot_be_made_twice()
    {
        using var board = new TestBoard("r g r b r / b r b r g", level => level.LevelMoves = 1);
        board.Swipe(1, 0, Cell.Up);
        board.Swipe(3, 0, Cell.Up);
        Assert.Equal(2, board.World.Query<SwipeToComponent>().Count);
        board.RunToRest();
        Assert.Equal(0, board.MovesLeft);
        board.Swipe(0, 0, Cell.Right);
        Assert.True(board.World.Query<SwipeToComponent>().IsEmpty);
    }

    [Fact]
    public void A_tap_sets_a_bomb_off_and_costs_a_move()
    {
        using var board = new TestBoard("r O / g b");
        board.Tap(0, 0);
        Assert.Equal(30, board.MovesLeft);
        board.Tap(1, 1);
        Assert.Equal(29, board.MovesLeft);
        board.Tap(1, 1);
        board.RunToRest();
        Assert.Equal(29, board.MovesLeft);
        Assert.True(board[1, 1].IsNull);
    }

    /// The hammer takes the piece below a bomb, which falls into its cell.
    [Theory]
    [InlineData(0.25f, 30, "the second tap of a hasty hand")]
    [InlineData(0.6f, 29, "a tap of its own")]
    public void Who_taps_everything_twice_keeps_what_falls_in(float between, int moves, string what)
    {
        using var board = new TestBoard("r O b / b g y");
        var finger = new Finger();
        board.Board.Pointer = finger;
        _ = new BoosterEventBridge(board.Board, ComponentType.Of<BoosterMiniHammerComponent>(), _ => { });
        board.Step(3);
        foreach (var touch in new[] { "d10", "u10", "d10", "u10" })
        {
            finger.Show(touch);
            board.Step();
            finger.Rest();
            board.Run(touch[0] == 'd' ? 0.05f : between);
        }
        board.RunToRest();
        Assert.True(board.MovesLeft == moves, $"{what}\n{board}");
    }

    [Theory]
    [InlineData(144)]
    [InlineData(60)]
    [InlineData(10)]
    public void Every_tap_is_answered_in_its_frame_and_counts_once(int rate)
    {
        using var board = new TestBoard("g b I r b I g / b r g b r g b");
        var finger = new Finger();
        board.Board.Pointer = finger;
        for (var x = 2; x <= 5; x += 3)
            foreach (var touch in new[] { $"d{x}1", $"u{x}1" })
            {
                finger.Show(touch);
                board.Board.Update(1f / rate);
                Assert.Equal(x > 2 ? touch[0] == 'u' ? 28 : 29 : touch[0] == 'u' ? 29 : 30, board.MovesLeft);
                finger.Rest();
                board.Board.Update(1f / rate);
            }
        board.RunToRest();
        Assert.Equal(28, board.MovesLeft);
    }

    sealed class Finger : IInputSource
    {
        public bool WasPressed { get; private set; }
        public bool WasReleased { get; private set; }
        public bool IsHeld { get; private set; }
        public Cell? Cell { get; private set; }

        public void Rest() => WasPressed = WasReleased = false;

        public void Show(string touch)
        {
            (WasPressed, WasReleased, IsHeld) = (touch[0] is 'd' or 'a', touch[0] is 'u' or 'a', touch[0] is 'd' or 'h' or 'a');
            Cell = touch.Length > 1 ? new(touch[1] - '0', touch[2] - '0') : null;
        }
    }
}
