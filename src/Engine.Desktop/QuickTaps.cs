using System.Numerics;

namespace Cloudlift.Engine.Desktop;

/// Hears of taps that begin and end within one moment. The window library only tells how the button stands, and
/// misses them; yet fingers on Windows, dwell clickers, remote desktops and scripts tap like that.
/// <param name="patience">seconds for which a press may still come that was heard of here</param>
abstract class QuickTaps(double patience) : IDisposable
{
    /// 1 while the library has yet to tell of a press that was heard of here; below 0 while it is the other way round.
    int awaited;

    /// Of the first one that is awaited.
    double since;
    Vector2 place;

    /// None where the system has no such thing.
    public static QuickTaps? Open() =>
        OperatingSystem.IsWindows() ? new WindowsTaps() : OperatingSystem.IsLinux() ? X11Taps.TryOpen() : null;

    /// Where there was a tap that the library will not tell of.
    public Vector2? Missed(bool sawPress, Vector2 pressedAt, double now)
    {
        // Several count as one: where the others were nobody knows any more.
        var heardPress = CountPresses() > 0;
        Vector2? missed = null;
        if (awaited > 0 && heardPress && !sawPress) // the next tap is here: the library won't tell of the one before
            (missed, awaited) = (place, 0);

        if (awaited == 0)
            (since, place) = (now, pressedAt);
        if (heardPress)
            awaited++;
        if (sawPress)
            awaited--;

        if (now - since >= patience) // what hasn't come by now won't
        {
            if (awaited > 0)
                missed = place;
            awaited = 0;
        }
        return missed is not null && IsPointerHere ? missed : null;
    }

    /// Of the left button, since the last call.
    protected abstract int CountPresses();

    /// Or the press was for somebody else.
    protected abstract bool IsPointerHere { get; }

    public abstract void Dispose();
}
