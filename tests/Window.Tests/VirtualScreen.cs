using System.Buffers.Binary;
using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;

namespace Cloudlift.Window.Tests;

/// A display of 1280 x 720 that nobody sees, so tests neither need a desktop nor disturb one.
/// Elsewhere than on Linux windows open on the real one.
public sealed partial class VirtualScreen : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("cloudlift-screen-").FullName;
    readonly Process? server;

    public VirtualScreen()
    {
        if (!OperatingSystem.IsLinux())
            return;
        var start = new ProcessStartInfo("Xvfb", ["-displayfd", "1", "-screen", "0", "1280x720x24", "-nolisten", "tcp", "-fbdir", folder])
        {
            RedirectStandardOutput = true, RedirectStandardError = true,
        };
        try { server = Process.Start(start)!; }
        catch (System.ComponentModel.Win32Exception)
        {
            throw new InvalidOperationException("The window tests need Xvfb; ./test installs it, or: apt install xvfb");
        }
        server.ErrorDataReceived += static (_, _) => { };
        server.BeginErrorReadLine();
        Display = server.StandardOutput.ReadLine() is { Length: > 0 } number
            ? $":{number}"
            : throw new InvalidOperationException("Xvfb did not start");
    }

    public string? Display { get; }

    /// How many colours there are on the screen, as far as a look at every seventh pixel tells.
    public int CountColors()
    {
        using var file = new FileStream(Path.Combine(folder, "Xvfb_screen0"), FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        var data = new byte[file.Length];
        file.ReadExactly(data);
        int Field(int index) => BinaryPrimitives.ReadInt32BigEndian(data.AsSpan(index * 4));
        var pixels = Field(0) + Field(19) * 12;
        var seen = new HashSet<int>();
        for (var at = pixels; at + 4 <= data.Length; at += 28)
            seen.Add(BinaryPrimitives.ReadInt32LittleEndian(data.AsSpan(at)) & 0xffffff);
        return seen.Count;
    }

    /// Asks each window once to close, as a click on the cross in its title bar does.
    public void CloseWindows() => ForEachWindow(static (display, window) =>
    {
        var message = new ClientMessage
        {
            Type = 33, Window = window, Format = 32,
            Kind = XInternAtom(display, "WM_PROTOCOLS", 0), What = XInternAtom(display, "WM_DELETE_WINDOW", 0),
        };
        _ = XSendEvent(display, window, 0, 0, ref message);
    });

    public void ResizeWindows(int width, int height) => ForEachWindow((display, window) => _ = XResizeWindow(display, window, (uint)width, (uint)height));

    unsafe void ForEachWindow(Action<nint, nint> work)
    {
        var display = XOpenDisplay(Display);
        Assert.NotEqual(0, display);
        // Nobody else is served until all have had their turn: none can be gone by then.
        _ = XGrabServer(display);
        _ = XQueryTree(display, XDefaultRootWindow(display), out _, out _, out var windows, out var count);
        for (var i = 0; i < count; i++)
            work(display, windows[i]);
        _ = XFree(windows);
        _ = XCloseDisplay(display);
    }

    [StructLayout(LayoutKind.Sequential, Size = 192)]
    struct ClientMessage
    {
        public nint Type, Serial, Sent, Display, Window, Kind, Format, What;
    }

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)] private static partial nint XOpenDisplay(string? name);
    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)] private static partial nint XInternAtom(nint display, string name, int onlyIfExists);
    [LibraryImport("libX11.so.6")] private static partial nint XDefaultRootWindow(nint display);
    [LibraryImport("libX11.so.6")] private static unsafe partial int XQueryTree(nint display, nint window, out nint root, out nint parent, out nint* children, out uint count);
    [LibraryImport("libX11.so.6")] private static partial int XSendEvent(nint display, nint window, int propagate, nint mask, ref ClientMessage message);
    [LibraryImport("libX11.so.6")] private static partial int XResizeWindow(nint display, nint window, uint width, uint height);
    [LibraryImport("libX11.so.6")] private static partial int XGrabServer(nint display);
    [LibraryImport("libX11.so.6")] private static unsafe partial int XFree(nint* data);
    [LibraryImport("libX11.so.6")] private static partial int XCloseDisplay(nint display);

    public void Dispose()
    {
        if (server is not null)
        {
            server.Kill();
            server.WaitForExit();
            server.Dispose();
        }
        Directory.Delete(folder, recursive: true);
    }
}

/// A program of ours, run as a player would, with all that it writes.
sealed class Running : IDisposable
{
    readonly List<string> output = [], errors = [];
    readonly Process process;

    public Running(string program, string? display, params string[] arguments)
    {
        var start = new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, $"{program}.dll"), .. arguments])
        {
            RedirectStandardOutput = true, RedirectStandardError = true,
        };
        start.Environment.Remove("WAYLAND_DISPLAY");
        start.Environment.Remove("DISPLAY");
        if (display is not null)
            start.Environment["DISPLAY"] = display;
        process = new Process { StartInfo = start };
        process.OutputDataReceived += (_, line) => Keep(output, line.Data);
        process.ErrorDataReceived += (_, line) => Keep(errors, line.Data);
        process.Start();
        process.BeginOutputReadLine();
        process.BeginErrorReadLine();
    }

    public IReadOnlyList<string> Output { get { lock (output) return [.. output]; } }
    public string Errors { get { lock (errors) return string.Join(Environment.NewLine, errors); } }
    public bool HasEnded => process.HasExited;

    /// Its exit code; the test fails when it takes longer than this.
    public int WaitForEnd(int seconds)
    {
        if (!process.WaitForExit(TimeSpan.FromSeconds(seconds)))
            throw new TimeoutException($"{process.StartInfo.ArgumentList[0]} still runs after {seconds} seconds.{Environment.NewLine}{Errors}");
        process.WaitForExit();
        return process.ExitCode;
    }

    /// Asks it to end, as a closed terminal does.
    public void Close() =>
        // The shell's own kill: the program of that name is missing on bare machines.
        Process.Start("/bin/sh", ["-c", $"kill -TERM {process.Id.ToString(CultureInfo.InvariantCulture)}"]).WaitForExit();

    public void Dispose()
    {
        if (!process.HasExited)
            process.Kill();
        process.Dispose();
    }

    static void Keep(List<string> lines, string? line)
    {
        if (line is not null)
            lock (lines)
                lines.Add(line);
    }
}
