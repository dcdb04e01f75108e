using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Interface;

/// Makes a control feel soft: it grows a little under the pointer, gives way when pressed and springs back.
/// Runs while game time stands still.
public sealed class ControlLook(Control control) : Component, IAnimated
{
    const float Stiffness = 700, Damping = 24;

    static readonly Color Shine = Color.White.WithAlpha(0.07f), Shade = Color.Black.WithAlpha(0.06f);

    float size = 1, speed;

    /// The picture that changes with the state, and its names; without a name it keeps the plain one.
    public Picture? Picture { get; init; }
    public string? Plain { get; private set; }
    public string? WhenPressed { get; private set; }
    public string? WhenDisabled { get; init; }

    /// What lies on the picture: moves down with it when pressed, and is grey when disabled.
    public SceneObject? Face { get; init; }
    public float PressDepth { get; init; }

    public float HoveredSize { get; init; } = 1.04f;
    public float PressedSize { get; init; } = 0.95f;

    /// Other pictures for the same states, from now on.
    public void Dress(string plain, string? whenPressed)
    {
        (Plain, WhenPressed) = (plain, whenPressed);
        Show(control.State);
    }

    protected override void TurnedOn()
    {
        control.StateChanged += Show;
        Show(control.State);
    }

    protected override void TurnedOff()
    {
        control.StateChanged -= Show;
        (size, speed) = (1, 0);
        Object.Scale = Vector2.One;
    }

    void Show(ControlState state)
    {
        if (Picture is { } picture)
        {
            if (Plain is not null)
                picture.Name = state switch
                {
                    ControlState.Pressed => WhenPressed ?? Plain,
                    ControlState.Disabled => WhenDisabled ?? Plain,
                    _ => Plain,
                };
            picture.Fill = state switch { ControlState.Hovered => Shine, ControlState.Pressed when WhenPressed is null => Shade, _ => Color.Clear };
            picture.Grey = state == ControlState.Disabled && WhenDisabled is null ? 1 : 0;
        }
        if (Face is null)
            return;
        Area.Of(Face).Nudge = new(0, state == ControlState.Pressed ? -PressDepth : 0);
        foreach (var visual in Face.CollectBelow<Visual>())
            visual.Grey = state == ControlState.Disabled ? 1 : 0;
    }

    void IAnimated.Animate()
    {
        var wanted = control.State switch { ControlState.Hovered => HoveredSize, ControlState.Pressed => PressedSize, _ => 1 };
        if (size == wanted && speed == 0)
            return;
        // Short steps keep the spring calm when a frame takes long.
        for (var left = Math.Min(Time.UnscaledDelta, 0.1f); left > 0; left -= 1 / 120f)
        {
            var step = Math.Min(left, 1 / 120f);
            speed += ((wanted - size) * Stiffness - speed * Damping) * step;
            size += speed * step;
        }
        if (Math.Abs(size - wanted) < 0.0005f && Math.Abs(speed) < 0.01f)
            (size, speed) = (wanted, 0);
        Object.Scale = new(size);
    }
}
