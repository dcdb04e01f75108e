using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Turns what the pointer does into taps, double taps and swipes: one entity each, with the cell where the touch began.
public sealed class InputProcessSystem : BoardSystem
{
    enum TouchState { None, Start, End }

    Query inputAllow = null!, activeTutorial = null!, moves = null!, swaps = null!;
    /// The longest tap, and the longest time between the two of a double tap.
    float clickTime;

    TouchState touchState;
    Cell touchStartPosition, swipeDirection;
    float touchStartTime, touchEndTime;
    /// The touch may still become a swipe.
    bool swipeStarted;
    bool forceClick, forceDoubleClick;

    // ---- Gestures without a pointer. The next update makes them.

    public void AddSwipe(Cell cell, Cell direction) => (touchStartPosition, swipeDirection) = (cell, direction);
    public void AddClick(Cell cell) => (touchStartPosition, forceClick) = (cell, true);
    public void AddDoubleClick(Cell cell) => (touchStartPosition, forceDoubleClick) = (cell, true);

    protected override void Created()
    {
        RequireMainLoop();
        inputAllow = Find<InputAllowComponent>();
        activeTutorial = Find<TutorialActiveComponent>();
        moves = Find<GoalMoveComponent, GoalAmountComponent>();
        swaps = Find<SwipeToComponent, PositionComponent>();
    }

    protected internal override void ReadSettings() => clickTime = Setting(M3Setting.DoubleTouchClickTime);

    // A touch that began before a pause must not go on after it.
    protected override void StartedRunning() => ForgetTouch();

    protected override void Update(float delta)
    {
        if (!activeTutorial.IsEmpty || !HasMovesForSwaps())
        {
            ForgetTouch();
            return;
        }
        if (!forceClick && !forceDoubleClick && swipeDirection == Cell.Zero)
            ReadPointer();

        if (forceClick || (touchState == TouchState.End && Board.Now - touchStartTime <= clickTime))
        {
            (forceClick, touchState) = (false, TouchState.None);
            World.Create(new PositionComponent(touchStartPosition), new ClickComponent());
        }
        if (swipeDirection != Cell.Zero)
        {
            CreateSwipe();
            swipeDirection = Cell.Zero;
            ForgetTouch();
        }
        if (forceDoubleClick || (touchStartTime > touchEndTime && touchStartTime - touchEndTime <= clickTime))
        {
            (forceDoubleClick, touchStartTime) = (false, 0);
            World.Create(new PositionComponent(touchStartPosition), new DoubleClickComponent());
            Board.PlayerInput.OnDoubleClick(touchStartPosition);
        }
    }

    /// Swaps that are still under way may use up the moves that are left. The item that moves alone counts for none.
    bool HasMovesForSwaps() => !moves.IsEmpty && MathF.Round(swaps.Count * 0.5f) < World.Get<GoalAmountComponent>(moves.First).Value;

    void ForgetTouch()
    {
        touchState = TouchState.None;
        swipeStarted = false;
    }

    void ReadPointer()
    {
        var pointer = Board.Pointer;
        // A hand that is down again in the same frame has ended its last touch, not this one.
        var wasReleased = pointer.WasReleased && !pointer.IsHeld;
        if (pointer.WasPressed && pointer.Cell is { } pressed)
        {
            (touchStartPosition, touchStartTime) = (pressed, Board.Now);
            (touchState, swipeStarted) = (TouchState.Start, true);
        }
        if (wasReleased && touchState == TouchState.Start)
            (touchState, touchEndTime) = (TouchState.End, Board.Now);
        if (!swipeStarted)
            return;

        // A quick flick crosses the border in the frame in which it ends, so that one counts as well.
        if (pointer.Cell is not { } cell)
            ForgetTouch();
        else if (cell != touchStartPosition && (pointer.IsHeld || wasReleased))
        {
            var way = cell - touchStartPosition;
            swipeDirection = Math.Abs(way.X) > Math.Abs(way.Y) ? new(Math.Sign(way.X), 0) : new(0, Math.Sign(way.Y));
            touchState = TouchState.None;
        }
        else if (wasReleased)
            swipeStarted = false;
    }

    void CreateSwipe()
    {
        if (inputAllow.IsEmpty)
        {
            World.Create(new PositionComponent(touchStartPosition), new SwipeGlovesComponent(swipeDirection));
            return;
        }
        World.Create(new PositionComponent(touchStartPosition), new SwipeComponent(swipeDirection));
        Board.PlayerInput.OnSwipe(touchStartPosition, swipeDirection);
    }
}
