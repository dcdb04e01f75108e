using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Cloudlift.Engine.Diagnostics;
using Raylib_cs;

namespace Cloudlift.Engine.Desktop;

/// Brings the window library's complaints into the game's log, without its chatter.
static unsafe class LibraryLog
{
    /// While set, complaints go here instead: whoever asked for them explains them better.
    [ThreadStatic] static List<string>? collected;

    /// Set while the window opens. When that fails the library would go on and crash, so this must end the program.
    public static Action<string>? WindowFailed { get; set; }

    /// No display; no OpenGL; too old an OpenGL; no fitting pixels.
    static readonly string[] Hopeless =
        ["GLFW: Failed to initialize", "GLFW: Error: 65542", "GLFW: Error: 65543", "GLFW: Error: 65545"];

    public static void Install()
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetTraceLogCallback(&Write);
    }

    public static string Collect(Action work)
    {
        var lines = collected = [];
        try { work(); }
        finally { collected = null; }
        return string.Join(Environment.NewLine, lines);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Write(int level, sbyte* format, sbyte* values)
    {
        if (level < (int)TraceLogLevel.Warning)
            return;
        var text = Logging.GetLogMessage((IntPtr)format, (IntPtr)values).TrimEnd();
        if (WindowFailed is { } end && Array.Exists(Hopeless, text.StartsWith))
            end(string.Join(Environment.NewLine, [.. collected ?? [], text]));
        else if (collected is { } lines)
            lines.Add(text);
        else
            Log.Warning($"[Window] {text}");
    }
}
