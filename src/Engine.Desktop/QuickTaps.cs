using System.Numerics;

namespace Cloudlift.Engine.Desktop;

/// Hears of taps that begin and end within one moment. The window library only tells how the button stands, and
/// misses them; yet fingers on Windows, dwell clickers, remote desktops and scripts tap like that.
/// <param name="patience">seconds for which a press may still come that was heard of here</param>
abstract class QuickTaps(double patience) : IDisposable
{
    /// 1 while a press heard of here isn't seen by the library; below 0 when it was faster.
    int unseen;
    double since;
    Vector2 place;

    /// None where the system has no such thing.
    public static QuickTaps? Open() =>
        OperatingSystem.IsWindows() ? new WindowsTaps() : OperatingSystem.IsLinux() ? X11Taps.TryOpen() : null;

    /// Where there was a tap that the library will not tell of.
    public Vector2? Missed(bool sawPress, Vector2 pressedAt, double now)
    {
        // Where others were that came since the last look nobody knows any more.
        var news = Math.Min(CountPresses(), 1) - (sawPress ? 1 : 0);
        Vector2? missed = null;
        if (unseen > 0 && news > 0) // the next tap is here: the library won't tell of the one before
            (missed, unseen) = (place, 0);
        if (unseen == 0)
            (since, place) = (now, pressedAt);
        unseen += news;
        if (unseen != 0 && now - since >= patience)
            (missed, unseen) = (unseen > 0 ? place : missed, 0);
        return missed is not null && IsPointerHere ? missed : null;
    }

    /// Of the left button, since the last call.
    protected abstract int CountPresses();

    /// Or the press was for somebody else.
    protected abstract bool IsPointerHere { get; }

    public abstract void Dispose();
}
