using System.Numerics;

namespace Cloudlift.Engine.Input;

public readonly record struct Touch(int Id, Vector2 Position, Vector2 Delta);

/// What the player's hands do in this frame. The window fills it in, a test sets it by hand.
/// Positions are pixels of the window with y pointing up.
public sealed class InputState
{
    readonly List<Touch> touches = [];
    readonly List<char> typed = [];

    public Vector2 ScreenSize { get; set; } = new(1280, 720);

    /// The mouse, or the first finger.
    public Vector2 Pointer { get; set; }
    public bool IsHeld { get; private set; }
    public bool WasPressed { get; private set; }
    public bool WasReleased { get; private set; }

    /// Steps of the wheel, up being positive: a pinch that opens.
    public float Wheel { get; set; }

    public IReadOnlyList<Touch> Touches => touches;

    /// Letters typed in this frame; '\b' deletes, '\n' ends the entry, '\u001b' leaves it. '\u001c' to '\u001f' are the arrows left, right, up and down.
    public IReadOnlyList<char> Typed => typed;

    public void Press(Vector2 at)
    {
        Pointer = at;
        WasPressed |= !IsHeld;
        IsHeld = true;
    }

    public void Release()
    {
        WasReleased |= IsHeld;
        IsHeld = false;
    }

    public void Type(char letter) => typed.Add(letter);

    public void SetTouches(ReadOnlySpan<Touch> now)
    {
        touches.Clear();
        touches.AddRange(now);
    }

    internal void EndFrame()
    {
        WasPressed = WasReleased = false;
        Wheel = 0;
        typed.Clear();
    }
}
