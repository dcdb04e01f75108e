using System.Runtime.InteropServices;
using Raylib_cs;

namespace Cloudlift.Engine.Desktop;

/// Looks at the window's messages before the library does. A finger's tap comes as a press and its release in one go, when it has left the screen.
sealed unsafe partial class WindowsTaps : QuickTaps
{
    const int Procedure = -4;
    const uint LeftButtonDown = 0x201;

    delegate nint Listener(nint window, uint message, nint word, nint data);

    readonly nint window = (nint)Raylib.GetWindowHandle(), library;
    readonly Listener listener;
    int presses;

    public WindowsTaps() : base(patience: 0)
    {
        listener = Hear;
        library = SetWindowLongPtr(window, Procedure, Marshal.GetFunctionPointerForDelegate(listener));
    }

    nint Hear(nint window, uint message, nint word, nint data)
    {
        if (message == LeftButtonDown)
            presses++;
        return CallWindowProc(library, window, message, word, data);
    }

    protected override bool IsPointerHere => true;

    protected override int CountPresses()
    {
        var count = presses;
        presses = 0;
        return count;
    }

    public override void Dispose() => SetWindowLongPtr(window, Procedure, library);

    [LibraryImport("user32", EntryPoint = "SetWindowLongPtrW")]
    private static partial nint SetWindowLongPtr(nint window, int what, nint value);

    [LibraryImport("user32", EntryPoint = "CallWindowProcW")]
    private static partial nint CallWindowProc(nint procedure, nint window, uint message, nint word, nint data);
}
