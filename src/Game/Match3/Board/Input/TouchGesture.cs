namespace Cloudlift.Game.Match3;

/// What the player's pointer does over the board: taps, double taps and swipes, each with the cell where the touch began.
/// All who listen to the player read it here, so that a lesson knows the same gestures as the board.
public sealed class TouchGesture
{
    Cell direction, answered;
    Cell? tapped;
    float startTime, endTime, answeredAt;
    /// What the touch that is under way may still become.
    bool mayTap, maySwipe;
    bool isDoubleTapMade, isSecondTap;

    /// The longest tap, and the longest time between the two of a double tap, in seconds.
    public float LongestTap { get; set; }

    /// Where the last touch began.
    public Cell Cell { get; private set; }

    // ---- Gestures without a pointer

    public void MakeSwipe(Cell cell, Cell direction) => (Cell, this.direction) = (cell, direction);
    public void MakeTap(Cell cell) => tapped = cell;
    public void MakeDoubleTap(Cell cell) => (Cell, isDoubleTapMade) = (cell, true);

    /// A booster was used there. Whoever taps everything twice shall not set off what falls in.
    public void Answer(Cell cell, float now) => (answered, answeredAt) = (cell, now);

    // ---- What it was. Each is told once

    public bool TakeTap(out Cell cell)
    {
        var wasMade = tapped is not null;
        (cell, tapped) = (tapped.GetValueOrDefault(), null);
        return wasMade;
    }

    public bool TakeSwipe(out Cell direction)
    {
        direction = this.direction;
        if (direction == Cell.Zero)
            return false;
        this.direction = Cell.Zero;
        Forget();
        return true;
    }

    public bool TakeDoubleTap()
    {
        var wasMade = isDoubleTapMade || isSecondTap;
        isDoubleTapMade = isSecondTap = false;
        return wasMade;
    }

    /// The touch that is under way counts no more.
    public void Forget() => mayTap = maySwipe = false;

    // ---- Once a frame

    public void Read(Board board)
    {
        if (!board.HearsPointer || tapped is not null || isDoubleTapMade || direction != Cell.Zero)
            return;
        var (pointer, now) = (board.Pointer, board.Now);
        // A hand that is down again has ended its last touch, not this one.
        var wasReleased = pointer.WasReleased && !pointer.IsHeld;
        if (pointer.WasPressed && pointer.Cell is { } pressed)
        {
            // In a slow frame one touch ends and the next one begins.
            End(now);
            isSecondTap = pressed == Cell && now - endTime <= LongestTap;
            (Cell, startTime) = (pressed, now);
            (mayTap, maySwipe) = (pressed != answered || now - answeredAt > LongestTap, true);
        }
        if (maySwipe)
            Follow(pointer, wasReleased);
        if (wasReleased)
            End(now);
    }

    void Follow(IInputSource pointer, bool wasReleased)
    {
        // A quick flick crosses the border in the frame in which it ends, so that one counts as well.
        if (pointer.Cell is not { } cell)
            Forget();
        else if (cell != Cell && (pointer.IsHeld || wasReleased))
        {
            var way = cell - Cell;
            direction = Math.Abs(way.X) > Math.Abs(way.Y) ? new(Math.Sign(way.X), 0) : new(0, Math.Sign(way.Y));
            mayTap = false;
        }
    }

    void End(float now)
    {
        if (mayTap)
        {
            endTime = now;
            if (now - startTime <= LongestTap)
                tapped = Cell;
        }
        Forget();
    }
}
