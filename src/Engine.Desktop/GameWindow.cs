using System.Numerics;
using System.Runtime.InteropServices;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Hosting;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Sound;
using Raylib_cs;

namespace Cloudlift.Engine.Desktop;

/// A game in a window of its own, with sound, mouse and keyboard.
public sealed class GameWindow : GameHost
{
    const int UsualRate = 60;

    /// A game that nobody has touched for so many seconds only drifts, and is shown less often: neither fan nor battery shall
    /// notice it. Beside other work that begins at once.
    const double Unwatched = 30, Forgotten = 120, DriftingSeconds = 1 / 15.0, ForgottenSeconds = 1 / 10.0;

    /// What hasn't changed is shown again this often all the same: a window that was covered, or a driver, may have lost it.
    const double LongestStill = 0.25;

    /// A window that comes back or has got another size is unfolded by the desktop for so many seconds, and may lose each picture until then.
    const double Unfolding = 1;

    /// How often a minimised game looks whether it shall go on or end, and whether somebody waits for an answer.
    const double RestSeconds = 0.25;

    /// A frame after a long wait (loading, a laptop's sleep) counts as this long, or everything would jump.
    const float LongestFrame = 0.1f;

    readonly DrawDevice drawing;
    readonly SoundDevice? sound;
    readonly Hands hands;
    readonly PosixSignalRegistration[] signals;
    double lastFrame, nextFrame, shownWhole, cameBack, frameSeconds = FrameSecondsOf(UsualRate);
    Vector2 size;
    bool hadFocus;

    /// Where this computer cannot show a window, the program ends here with words for the player.
    /// <param name="meanwhile">done on another thread while the window opens, which takes a while; pictures can be prepared already</param>
    public GameWindow(string title, Folder? content = null, Folder? data = null, int width = 1280,
        int height = 720, Action<Container>? meanwhile = null) : base(content, data)
    {
        drawing = new DrawDevice(Assets.Content);
        Renderer = new Renderer(Stage, drawing);
        var ahead = meanwhile is null ? Task.CompletedTask : Task.Run(() => meanwhile(Stage.Container));
        NativeMemory.GiveBackLargeBlocks();
        LibraryLog.Install();
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.HighDpiWindow | ConfigFlags.VSyncHint | ConfigFlags.AlwaysRunWindow);
        LibraryLog.WindowFailed = static complaints =>
        {
            LastWords.Say(LastWords.WhyNoWindow(complaints));
            Environment.Exit(1);
        };
        LibraryLog.Collect(() => Raylib.InitWindow(width, height, title));
        LibraryLog.WindowFailed = null;
        ahead.GetAwaiter().GetResult();
        Raylib.SetExitKey(KeyboardKey.Null);
        lastFrame = Raylib.GetTime();
        Raylib.SetWindowMinSize(640, 360);

        drawing.Check();
        hands = new Hands(Stage.Input);
        Stage.Container.Bind<IComputer>(new Computer());
        sound = SoundDevice.Open();
        if (sound is not null)
            Stage.Container.Bind<ISoundDevice>(sound.Voices);
        hands.Read();

        // A closed terminal ends the game like a closed window: what was played is kept. Who only makes pictures has nothing to keep, and ends at once.
        signals = [.. new[] { PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP }.Select(s => PosixSignalRegistration.Create(s, asked =>
        {
            if (asked.Cancel = IsPaced)
                Stage.Quit();
        }))];
    }

    public Renderer Renderer { get; }

    /// Some 60 frames a second: many more would only warm the computer. Off to make pictures as fast as they come.
    public bool IsPaced { get; set; } = true;

    /// The picture that taskbars and window lists show: a file below the content folder.
    public void SetIcon(string picture)
    {
        if (!Assets.Content.Exists(picture))
            return;
        var image = Raylib.LoadImageFromMemory(Path.GetExtension(picture), Assets.Content.Read(picture));
        Raylib.ImageFormat(ref image, PixelFormat.UncompressedR8G8B8A8);
        Raylib.SetWindowIcon(image);
        Raylib.UnloadImage(image);
    }

    /// Makes a window smaller for which its screen has no room.
    public void FitScreen()
    {
        var screen = Raylib.GetCurrentMonitor();
        var corner = Raylib.GetMonitorPosition(screen);
        var (width, height) = (Raylib.GetMonitorWidth(screen), Raylib.GetMonitorHeight(screen));
        if (OperatingSystem.IsWindows())
        {
            // It stands in the middle of what the taskbar leaves; the title bar needs room above it.
            if (Raylib.GetWindowPosition().Y - corner.Y >= 32 * Raylib.GetWindowScaleDPI().Y)
                return;
            Raylib.SetWindowSize(width * 4 / 5, height * 4 / 5);
            Raylib.SetWindowPosition((int)corner.X + width / 10, (int)corner.Y + height / 10);
            return;
        }
        // Linux has made it larger for a sharp screen, and tells that in pixels alone.
        var now = OperatingSystem.IsMacOS() ? new(Raylib.GetScreenWidth(), Raylib.GetScreenHeight()) : DrawDevice.WindowSize;
        var fitting = Vector2.Min(now, new(width, height));
        if (fitting == now || fitting is not { X: > 0, Y: > 0 })
            return;
        Raylib.SetWindowSize((int)fitting.X, (int)fitting.Y);
        Raylib.SetWindowPosition((int)corner.X, (int)corner.Y);
    }

    /// Plays until the player closes the window or the game does.
    public void Run()
    {
        while (Step())
        {
        }
    }

    /// One frame, in real time; false once the window shall close.
    public bool Step()
    {
        var now = Raylib.GetTime();
        var seconds = Math.Min((float)(now - lastFrame), LongestFrame);
        lastFrame = now;
        return Step(seconds);
    }

    public bool Step(float seconds)
    {
        if (Stage.IsQuitting || hands.HasClosedWindow)
            return false;
        if (Raylib.IsWindowMinimized())
        {
            Rest();
            return true;
        }
        var now = Raylib.GetTime();
        if (DrawDevice.WindowSize is var wanted && wanted != size)
            (size, cameBack) = (wanted, now);
        if (now - shownWhole > LongestStill || now - cameBack < Unfolding)
        {
            // Somebody may have moved the window to another screen.
            if (Raylib.GetMonitorCount() > 0)
                frameSeconds = FrameSecondsOf(Raylib.GetMonitorRefreshRate(Raylib.GetCurrentMonitor()));
            Renderer.ShowAgain();
            shownWhole = now;
        }
        Stage.Step(seconds);
        if (Renderer.HasDrawn)
            drawing.ShowWindow();
        ReadHandsUntilNextFrame();
        return true;
    }

    /// The game stands still and its sound fades. What waits for an answer or wants to be saved goes on.
    void Rest()
    {
        sound?.Voices.IsResting = true;
        Stage.HasFocus = false;
        var draw = Stage.Draw;
        Stage.Draw = null;
        Stage.Step(0);
        Stage.Draw = draw;
        for (var until = Raylib.GetTime() + RestSeconds; Raylib.GetTime() < until && Raylib.IsWindowMinimized();)
        {
            Thread.Sleep(50);
            hands.Read();
        }
        if (Raylib.IsWindowMinimized())
            return;
        sound?.Voices.IsResting = false;
        lastFrame = cameBack = Raylib.GetTime();
    }

    /// Each picture stays for equally many of the screen's own, or what glides would limp: 75, 72 of 144, 60 of 240 a second.
    static double FrameSecondsOf(int screenRate)
    {
        var rate = Math.Max(screenRate, UsualRate); // some drivers tell none, or too little
        var each = (rate + 1) / UsualRate; // 119.88 may be called 119
        // Where it is each one, the screen gives the beat: nobody may come a little too late for it.
        return each > 1 ? each / (double)rate : 0.99 / rate;
    }

    double SecondsToNextFrame => (Raylib.GetTime() - hands.LastTouch) switch
    {
        > Forgotten => ForgottenSeconds,
        > Unwatched => DriftingSeconds,
        > 1 when !Stage.HasFocus => DriftingSeconds,
        _ => frameSeconds,
    };

    /// Looks every few milliseconds, or the quickest taps would begin and end unseen.
    void ReadHandsUntilNextFrame()
    {
        hands.Read();
        var isUnwatched = SecondsToNextFrame > frameSeconds;
        // Nobody feels the pause then.
        if (isUnwatched && !Stage.Time.IsUnwatched)
        {
            NativeMemory.GiveBackShaderCompiler();
            NativeMemory.GiveBackFreed();
        }
        Stage.Time.IsUnwatched = isUnwatched;
        nextFrame = Math.Max(nextFrame + SecondsToNextFrame, Raylib.GetTime());
        while (IsPaced && nextFrame - Raylib.GetTime() is var left and > 0)
        {
            // The library's own waiting keeps the processor busy for a part of the time.
            Thread.Sleep(Math.Clamp((int)(left * 1000), 1, 4));
            hands.Read();
            // A touch is answered at once.
            nextFrame = Math.Min(nextFrame, lastFrame + SecondsToNextFrame);
        }
        hands.ReadTouches();
        // A window that never had it is not noticed to lose it: some desktops give it late, virtual ones never.
        var hasFocus = Raylib.IsWindowFocused();
        hadFocus |= hasFocus;
        if (!hadFocus || hasFocus == Stage.HasFocus)
            return;
        Stage.HasFocus = hasFocus;
        cameBack = Raylib.GetTime();
    }

    /// Lives through frames without showing them.
    public void Skip(float seconds, float frame = 1 / 60f)
    {
        var draw = Stage.Draw;
        Stage.Draw = null;
        for (; seconds > 0; seconds -= frame)
            Stage.Step(frame);
        Stage.Draw = draw;
    }

    /// What the window showed last, four bytes a pixel, the top row first.
    public byte[] Pixels() => drawing.Read(null, out _, out _);

    /// One frame, as the window shows it and painted as a whole. Both before those go who end with this frame.
    public (byte[] Shown, byte[] Whole) StepTwicePainted(float seconds)
    {
        var (draw, shown, whole) = (Stage.Draw, Array.Empty<byte>(), Array.Empty<byte>());
        Stage.Draw = () =>
        {
            draw?.Invoke();
            shown = Pixels();
            Renderer.Refresh();
            draw?.Invoke();
            whole = Pixels();
        };
        Step(seconds);
        Stage.Draw = draw;
        return (shown, whole);
    }

    /// Writes what the window showed last into a PNG file, beside the game. False when that is one colour and nothing else.
    public bool Save(string file, out Task written)
    {
        var pixels = drawing.Read(null, out var width, out var height);
        written = Task.Run(() => PictureFile.Write(file, pixels, width, height));
        var colors = MemoryMarshal.Cast<byte, uint>(pixels);
        return colors.ContainsAnyExcept(colors[0]);
    }

    public override void Dispose()
    {
        base.Dispose();
        foreach (var signal in signals)
            signal.Dispose();
        sound?.Dispose();
        hands.Dispose();
        drawing.Dispose();
        Raylib.CloseWindow();
    }
}
