using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Mechanics;

public class InputTests
{
    /// Each letter is a frame of a tenth of a second: d(own), h(eld), u(p), a for up and down again, - for nothing. The digits say over which cell, x then y.
    [Theory]
    [InlineData("d11 u11 -11", "click (1, 1)")]
    [InlineData("d11 h11 h11 u11 -11", "")]
    [InlineData("d11 u11 d11 u11 -11", "click (1, 1), double (1, 1)")]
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
            board.Board.Update(0.1f);
            Note<ClickComponent>("click");
            Note<DoubleClickComponent>("double");
            Note<SwipeComponent>("swipe");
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

    sealed class Finger : IInputSource
    {
        public bool WasPressed { get; private set; }
        public bool WasReleased { get; private set; }
        public bool IsHeld { get; private set; }
        public Cell? Cell { get; private set; }

        public void Show(string touch)
        {
            (WasPressed, WasReleased, IsHeld) = (touch[0] is 'd' or 'a', touch[0] is 'u' or 'a', touch[0] is 'd' or 'h' or 'a');
            Cell = touch.Length > 1 ? new(touch[1] - '0', touch[2] - '0') : null;
        }
    }
}
