using System.Numerics;
using System.Runtime.InteropServices;

namespace Cloudlift.Engine.Desktop;

/// Hears of taps that begin and end within one moment. The window library only tells how the button stands, and
/// misses them; yet dwell clickers, remote desktops and scripts tap like that. On X11 a connection of one's own
/// is told of every press, wherever it happens.
sealed unsafe partial class QuickTaps : IDisposable
{
    /// Some desktops look at a press themselves before the window gets it: this long it may still come.
    const double Patience = 0.05;

    const int GenericEvent = 35, RawButtonPress = 15, AllMasterDevices = 1;

    readonly nint display;

    /// Presses heard of here and not yet seen by the library; below 0 when it was faster.
    int unseen;
    double since;
    Vector2 place;

    QuickTaps(nint display) => this.display = display;

    /// None where the system has no such thing.
    public static QuickTaps? Open()
    {
        if (!OperatingSystem.IsLinux() || !Environment.Is64BitProcess || !NativeLibrary.TryLoad("libXi.so.6", out _))
            return null;
        var display = XOpenDisplay(0);
        if (display == 0)
            return null;
        int major = 2, minor = 2;
        if (XIQueryVersion(display, &major, &minor) != 0)
        {
            _ = XCloseDisplay(display);
            return null;
        }
        var bits = stackalloc byte[] { 0, 1 << (RawButtonPress - 8) };
        var mask = new EventMask { Device = AllMasterDevices, Length = 2, Bits = bits };
        _ = XISelectEvents(display, XDefaultRootWindow(display), &mask, 1);
        _ = XFlush(display);
        return new QuickTaps(display);
    }

    /// Where there was a tap that the library will not tell of.
    public Vector2? Missed(bool sawPress, Vector2 pressedAt, double now)
    {
        if (unseen == 0)
            (since, place) = (now, pressedAt);
        unseen += CountPresses() - (sawPress ? 1 : 0);
        if (unseen == 0 || now - since < Patience)
            return null;
        var missed = unseen > 0;
        unseen = missed ? unseen - 1 : 0;
        return missed ? place : null;
    }

    public void Dispose() => _ = XCloseDisplay(display);

    int CountPresses()
    {
        var count = 0;
        Event heard;
        while (XPending(display) > 0)
        {
            _ = XNextEvent(display, &heard);
            if (heard.Type != GenericEvent || XGetEventData(display, &heard) == 0)
                continue;
            if (IsLeft(((RawEvent*)heard.Data)->Button))
                count++;
            XFreeEventData(display, &heard);
        }
        return count;
    }

    /// Left-handed players may have swapped the buttons.
    bool IsLeft(int button)
    {
        var meanings = stackalloc byte[32];
        return button > 0 && button <= Math.Min(32, XGetPointerMapping(display, meanings, 32)) && meanings[button - 1] == 1;
    }

    // ---- X11

    struct EventMask
    {
        public int Device, Length;
        public byte* Bits;
    }

    [StructLayout(LayoutKind.Explicit, Size = 192)]
    struct Event
    {
        [FieldOffset(0)] public int Type;
        [FieldOffset(48)] public void* Data;
    }

    [StructLayout(LayoutKind.Explicit)]
    struct RawEvent
    {
        [FieldOffset(56)] public int Button;
    }

    [LibraryImport("libX11.so.6")] private static partial nint XOpenDisplay(nint name);
    [LibraryImport("libX11.so.6")] private static partial int XCloseDisplay(nint display);
    [LibraryImport("libX11.so.6")] private static partial nint XDefaultRootWindow(nint display);
    [LibraryImport("libX11.so.6")] private static partial int XFlush(nint display);
    [LibraryImport("libX11.so.6")] private static partial int XPending(nint display);
    [LibraryImport("libX11.so.6")] private static partial int XNextEvent(nint display, Event* into);
    [LibraryImport("libX11.so.6")] private static partial int XGetEventData(nint display, Event* of);
    [LibraryImport("libX11.so.6")] private static partial void XFreeEventData(nint display, Event* of);
    [LibraryImport("libX11.so.6")] private static partial int XGetPointerMapping(nint display, byte* meanings, int room);
    [LibraryImport("libXi.so.6")] private static partial int XIQueryVersion(nint display, int* major, int* minor);
    [LibraryImport("libXi.so.6")] private static partial int XISelectEvents(nint display, nint window, EventMask* masks, int count);
}
