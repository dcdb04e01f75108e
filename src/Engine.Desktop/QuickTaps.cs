using System.Numerics;

namespace Cloudlift.Engine.Desktop;

/// Hears of taps that begin and end within one moment. The window library only tells how the button stands, and
/// misses them; yet fingers on Windows, dwell clickers, remote desktops and scripts tap like that.
/// <param name="patience">seconds for which a press may still come that was heard of here</param>
abstract class QuickTaps(double patience) : IDisposable
{
    /// Presses heard of here and not yet seen by the library; below 0 when it was faster.
    int unseen;
    double since;
    Vector2 place;

    /// None where the system has no such thing.
    public static QuickTaps? Open() =>
        OperatingSystem.IsWindows() ? new WindowsTaps() : OperatingSystem.IsLinux() ? X11Taps.TryOpen() : null;

    /// Where there was a tap that the library will not tell of.
    public Vector2? Missed(bool sawPress, Vector2 pressedAt, double now)
    {
        if (unseen == 0)
            (since, place) = (now, pressedAt);
        unseen += CountPresses() - (sawPress ? 1 : 0);
        if (unseen == 0 || now - since < patience)
            return null;
        var missed = unseen > 0;
        unseen = missed ? unseen - 1 : 0;
        return missed && IsPointerHere ? place : null;
    }

    /// Of the left button, since the last call.
    protected abstract int CountPresses();

    /// Or the press was for somebody else.
    protected abstract bool IsPointerHere { get; }

    public abstract void Dispose();
}
