using System.Numerics;
using System.Runtime.InteropServices;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Engine.Desktop;

/// Where the processor draws, a picture is copied to the screen, and whole that takes as long as painting what little is new of it.
/// Linux can copy parts.
sealed unsafe partial class ScreenCopy
{
    const string Extension = "GLX_MESA_copy_sub_buffer";
    const int Driver = 0x1F01;

    readonly nint display;
    readonly nuint window;
    readonly delegate* unmanaged[Cdecl]<nint, nuint, int, int, int, int, void> copy;

    ScreenCopy(nint display, nuint window, nint copy)
    {
        (this.display, this.window) = (display, window);
        this.copy = (delegate* unmanaged[Cdecl]<nint, nuint, int, int, int, int, void>)copy;
    }

    /// For want of a graphics card, on Linux.
    public static bool IsProcessorDrawing()
    {
        try { return OperatingSystem.IsLinux() && Marshal.PtrToStringUTF8(NameOf(Driver))?.Contains("llvmpipe") == true; }
        catch (Exception missing) when (missing is DllNotFoundException or EntryPointNotFoundException) { return false; }
    }

    /// Only for where the processor draws: a graphics card changes pictures for free, and forgets what the last one was.
    public static ScreenCopy? Find()
    {
        try
        {
            if (CurrentDisplay() is not (not 0 and var display) || Marshal.PtrToStringUTF8(Extensions(display, 0))?.Contains(Extension) != true)
                return null;
            return AddressOf("glXCopySubBufferMESA") is not 0 and var address && new ScreenCopy(display, CurrentWindow(), address) is var copy
                && copy.WindowSize != default ? copy : null;
        }
        catch (Exception missing) when (missing is DllNotFoundException or EntryPointNotFoundException) { return null; }
    }

    /// The player may have resized the window since the game looked. The driver knows it by now, and asked for a part that lies outside
    /// it would have the display end the program.
    public bool IsStill(Vector2 size) => WindowSize == size;

    /// Older displays don't tell it.
    Vector2 WindowSize
    {
        get
        {
            const int Width = 0x801D, Height = 0x801E;
            Ask(display, window, Width, out var width);
            Ask(display, window, Height, out var height);
            return new(width, height);
        }
    }

    /// In pixels, y up.
    public void Copy(Rect part) => copy(display, window, (int)part.X, (int)part.Y, (int)part.Width, (int)part.Height);

    [LibraryImport("libGL.so.1", EntryPoint = "glGetString")]
    private static partial nint NameOf(int what);

    [LibraryImport("libGL.so.1", EntryPoint = "glXQueryDrawable")]
    private static partial void Ask(nint display, nuint window, int what, out uint value);

    [LibraryImport("libGL.so.1", EntryPoint = "glXGetCurrentDisplay")]
    private static partial nint CurrentDisplay();

    [LibraryImport("libGL.so.1", EntryPoint = "glXGetCurrentDrawable")]
    private static partial nuint CurrentWindow();

    [LibraryImport("libGL.so.1", EntryPoint = "glXQueryExtensionsString")]
    private static partial nint Extensions(nint display, int screen);

    [LibraryImport("libGL.so.1", EntryPoint = "glXGetProcAddressARB", StringMarshalling = StringMarshalling.Utf8)]
    internal static partial nint AddressOf(string function);
}
