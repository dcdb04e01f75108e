using System.Runtime.InteropServices;
using Raylib_cs;

namespace Cloudlift.Engine.Desktop;

/// A connection of one's own to X11, which is told of every press, wherever it happens.
sealed unsafe partial class X11Taps : QuickTaps
{
    const int GenericEvent = 35, RawButtonPress = 15, AllMasterDevices = 1;

    readonly nint display;

    /// Some desktops look at a press themselves before the window gets it.
    X11Taps(nint display) : base(patience: 0.05) => this.display = display;

    protected override bool IsPointerHere => Raylib.IsCursorOnScreen();

    public static X11Taps? TryOpen()
    {
        if (!Environment.Is64BitProcess || !NativeLibrary.TryLoad("libXi.so.6", out _))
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
        return new X11Taps(display);
    }

    public override void Dispose() => _ = XCloseDisplay(display);

    protected override int CountPresses()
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
