namespace Cloudlift.Game.Match3;

/// Something that takes time on the board and then tells the rules that it is there.
/// It runs on the board's clock, so it ends whether or not anybody draws it. A view that draws it follows <see cref="Progress"/>.
public abstract class Flight
{
    /// In seconds.
    public float Duration { get; protected init; }
    public float Elapsed { get; private set; }

    /// From 0 to 1.
    public virtual float Progress => Duration > 0 ? Math.Min(Elapsed / Duration, 1) : 1;

    /// A picture of it should go.
    public bool IsOver { get; protected set; }

    internal void Advance(float delta)
    {
        Elapsed += delta;
        Moved();
    }

    /// Called after each update of the board until the flight is over.
    protected abstract void Moved();
}
