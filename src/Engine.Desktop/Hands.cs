using System.Numerics;
using Cloudlift.Engine.Input;
using Raylib_cs;
using Touch = Cloudlift.Engine.Input.Touch;

namespace Cloudlift.Engine.Desktop;

/// Reads mouse, fingers and keyboard into the game's input.
sealed class Hands : IDisposable
{
    readonly InputState input;
    readonly QuickTaps? quickTaps = QuickTaps.Open();
    readonly Touch[] touches = new Touch[8];
    Vector2 lastPointer;

    static readonly (KeyboardKey Key, char Letter)[] EditingKeys =
    [
        (KeyboardKey.Backspace, '\b'), (KeyboardKey.Enter, '\n'), (KeyboardKey.KpEnter, '\n'), (KeyboardKey.Escape, '\u001b'),
        (KeyboardKey.Left, '\u001c'), (KeyboardKey.Right, '\u001d'), (KeyboardKey.Up, '\u001e'), (KeyboardKey.Down, '\u001f'),
    ];

    /// When a finger, the mouse or a key last did anything, by the window's clock.
    public double LastTouch { get; private set; }

    /// The player closed the window. The library tells it once, and forgets it when it is read again.
    public bool HasClosedWindow { get; private set; }

    public Hands(InputState input)
    {
        this.input = input;
        // The library's own scaling for sharp screens is lost when the window is resized.
        Raylib.SetMouseScale(1, 1);
    }

    /// May be called any number of times before a frame: everything since the last one adds up.
    public void Read()
    {
        Raylib.PollInputEvents();
        HasClosedWindow |= Raylib.WindowShouldClose();
        input.ScreenSize = DrawDevice.WindowSize;
        var pointer = ToPixels(Raylib.GetMousePosition());
        var isPressed = Raylib.IsMouseButtonPressed(MouseButton.Left);
        var pressedAt = PressedAt(pointer);
        var missed = quickTaps?.Missed(isPressed, pressedAt, Raylib.GetTime());
        if (isPressed)
            input.Press(pressedAt);
        else if (missed is { } tap)
            input.Press(tap);
        var wheel = Raylib.GetMouseWheelMove();
        if (input.WasPressed || pointer != lastPointer || wheel != 0 || Raylib.IsMouseButtonDown(MouseButton.Left) || Raylib.GetTouchPointCount() > 0)
            LastTouch = Raylib.GetTime();
        lastPointer = pointer;
        // The frame of a press sees the pointer where it went down, however far a quick flick has come since:
        // the way and the release are the next frame's.
        if (!input.WasPressed)
        {
            input.Pointer = pointer;
            // Also when the button came up outside the window.
            if (input.IsHeld && !Raylib.IsMouseButtonDown(MouseButton.Left))
                input.Release();
        }
        input.Wheel += wheel;
        ReadKeys();
        if (input.Typed.Count > 0)
            LastTouch = Raylib.GetTime();
    }

    /// Once, right before a frame: fingers tell how far they moved since the last one.
    /// The mouse counts as one finger while it is held.
    public void ReadTouches()
    {
        var count = Math.Min(Raylib.GetTouchPointCount(), touches.Length);
        if (count == 0 && input.IsHeld)
        {
            touches[0] = Moved(0, input.Pointer);
            count = 1;
        }
        else
            for (var i = 0; i < count; i++)
                touches[i] = Moved(Raylib.GetTouchPointId(i), ToPixels(Raylib.GetTouchPosition(i)));
        input.SetTouches(touches.AsSpan(0, count));
    }

    Touch Moved(int id, Vector2 now)
    {
        for (var i = 0; i < input.Touches.Count; i++)
            if (input.Touches[i].Id == id)
                return new Touch(id, now, now - input.Touches[i].Position);
        return new Touch(id, now, Vector2.Zero);
    }

    public void Dispose() => quickTaps?.Dispose();

    void ReadKeys()
    {
        for (var letter = Raylib.GetCharPressed(); letter != 0; letter = Raylib.GetCharPressed())
            if (letter <= char.MaxValue)
                input.Type((char)letter);
        foreach (var (key, letter) in EditingKeys)
            if (Raylib.IsKeyPressed(key) || Raylib.IsKeyPressedRepeat(key))
                input.Type(letter);
    }

    /// Where the button went down last. After a long frame many events come at once, and the library's pointer
    /// is already where the last one left it; but it knows the way of a drag.
    static Vector2 PressedAt(Vector2 pointer)
    {
        // The library measures the way by its own size of the window, which on a sharp screen isn't the one in pixels.
        var start = Raylib.GetMousePosition() - Raylib.GetGestureDragVector() * new Vector2(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        // Once the button is up again it counts from the window's corner: the pointer is the best guess then.
        return start.Length() < 1 ? pointer : ToPixels(start);
    }

    /// From the system's window units, y down, to pixels of the screen, y up. Only macOS has window units that are no pixels.
    static Vector2 ToPixels(Vector2 place)
    {
        var size = DrawDevice.WindowSize;
        if (OperatingSystem.IsMacOS())
            place *= size / new Vector2(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        return new Vector2(place.X, size.Y - place.Y);
    }
}
