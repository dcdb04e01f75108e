using System.Numerics;
using Cloudlift.Engine.Input;
using Raylib_cs;
using Touch = Cloudlift.Engine.Input.Touch;

namespace Cloudlift.Engine.Desktop;

/// Reads mouse, fingers and keyboard into the game's input once a frame.
sealed class Hands(InputState input)
{
    readonly Touch[] touches = new Touch[8];

    static readonly (KeyboardKey Key, char Letter)[] EditingKeys =
    [
        (KeyboardKey.Backspace, '\b'), (KeyboardKey.Enter, '\n'), (KeyboardKey.KpEnter, '\n'), (KeyboardKey.Escape, '\u001b'),
    ];

    public void Read()
    {
        input.ScreenSize = DrawDevice.WindowSize;
        var pointer = ToPixels(Raylib.GetMousePosition());
        if (Raylib.IsMouseButtonPressed(MouseButton.Left))
            input.Press(pointer);
        input.Pointer = pointer;
        // Also when the button came up outside the window, or both happened within one frame.
        if (input.IsHeld && !Raylib.IsMouseButtonDown(MouseButton.Left))
            input.Release();
        input.Wheel = Raylib.GetMouseWheelMove();
        ReadTouches(pointer);
        ReadKeys();
    }

    /// The mouse counts as one finger while it is held.
    void ReadTouches(Vector2 pointer)
    {
        var count = Math.Min(Raylib.GetTouchPointCount(), touches.Length);
        if (count == 0 && input.IsHeld)
        {
            touches[0] = Moved(0, pointer);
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

    void ReadKeys()
    {
        for (var letter = Raylib.GetCharPressed(); letter != 0; letter = Raylib.GetCharPressed())
            if (letter <= char.MaxValue)
                input.Type((char)letter);
        foreach (var (key, letter) in EditingKeys)
            if (Raylib.IsKeyPressed(key) || Raylib.IsKeyPressedRepeat(key))
                input.Type(letter);
    }

    /// From the system's window units, y down, to pixels of the screen, y up.
    static Vector2 ToPixels(Vector2 place)
    {
        var size = DrawDevice.WindowSize;
        return new Vector2(place.X * size.X / Raylib.GetScreenWidth(), size.Y - place.Y * size.Y / Raylib.GetScreenHeight());
    }
}
