using System.Diagnostics.CodeAnalysis;

namespace Cloudlift.Engine.Diagnostics;

public enum LogLevel { Info, Warning, Error }

public readonly record struct LogLine(LogLevel Level, string Text);

/// One line an event: a bracketed area first ("[DB] Commit"), or the frame number.
/// Lines go to the console's error stream, and to whoever captures them.
public static class Log
{
    /// Milliseconds until the same error is written to the console again.
    const int RepeatAfter = 5000;

    static readonly AsyncLocal<LogCapture?> Capturing = new();
    static readonly Dictionary<string, (long At, int Unsaid)> Repeated = [];

    /// Everything written, on whatever thread it was written.
    public static event Action<LogLine>? Written;

    /// Lines below this level are dropped before they reach the console.
    public static LogLevel ConsoleLevel { get; set; } = LogLevel.Info;

    public static void Info(string text) => Write(LogLevel.Info, text);
    public static void Warning(string text) => Write(LogLevel.Warning, text);
    public static void Error(string text) => Write(LogLevel.Error, text);

    /// A failure that play survives: names the owner, then what went wrong.
    public static void Exception(string owner, Exception failure) =>
        Write(LogLevel.Error, $"{owner}: {failure.GetType().Name}: {failure.Message}{Environment.NewLine}{failure.StackTrace}");

    /// Collects the lines written by this test or task (and what it awaits) instead of printing them.
    public static LogCapture Capture() => Capturing.Value = new LogCapture(Capturing.Value);

    static void Write(LogLevel level, string text)
    {
        var line = new LogLine(level, text);
        if (Capturing.Value is { } capture)
            capture.Add(line);
        else if (level >= ConsoleLevel && (level < LogLevel.Error || IsWorthRepeating(ref text)))
            WriteToConsole(level == LogLevel.Info ? text : $"{level.ToString().ToUpperInvariant()} {text}");
        Written?.Invoke(line);
    }

    static void WriteToConsole(string line)
    {
        try { Console.Error.WriteLine(line); }
        catch (IOException) { } // into a file on a full disk, or to a program that is gone: no reason to stop playing
    }

    /// What fails in every frame would bury all else on the console.
    static bool IsWorthRepeating(ref string text)
    {
        lock (Repeated)
        {
            var now = Environment.TickCount64;
            if (Repeated.TryGetValue(text, out var last) && now < last.At + RepeatAfter)
            {
                Repeated[text] = (last.At, last.Unsaid + 1);
                return false;
            }
            if (Repeated.Count >= 100)
                Repeated.Clear();
            Repeated[text] = (now, 0);
            if (last.Unsaid > 0)
                text = $"({last.Unsaid} times more) {text}";
            return true;
        }
    }

    internal static void EndCapture(LogCapture capture, LogCapture? outer)
    {
        if (Capturing.Value == capture)
            Capturing.Value = outer;
    }
}

[SuppressMessage("Design", "CA1001")]
public sealed class LogCapture(LogCapture? outer) : IDisposable
{
    readonly List<LogLine> lines = [];

    public IReadOnlyList<LogLine> Lines { get { lock (lines) return lines.ToArray(); } }
    public IEnumerable<string> Errors => Lines.Where(l => l.Level == LogLevel.Error).Select(l => l.Text);
    public IEnumerable<string> Warnings => Lines.Where(l => l.Level == LogLevel.Warning).Select(l => l.Text);

    internal void Add(LogLine line) { lock (lines) lines.Add(line); }

    public void Dispose() => Log.EndCapture(this, outer);
}
