using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Interface;

/// Lets the knob of a switch slide over, while the part that means "on" shows or fades.
public sealed class SwitchLook(Switch control) : Component, IAnimated
{
    const float Speed = 16;

    float shown = -1;

    /// Moves between the middles of the two ends of its parent.
    public required Area Knob { get; init; }
    public required Visual WhenOn { get; init; }

    /// From the parent's end to the knob's middle.
    public float Inset { get; init; }

    void IAnimated.Animate()
    {
        var wanted = control.Value ? 1 : 0;
        if (shown == wanted)
            return;
        // At first it simply stands where it belongs.
        shown = shown < 0 ? wanted : shown + (wanted - shown) * (1 - MathF.Exp(-Speed * Time.UnscaledDelta));
        if (Math.Abs(wanted - shown) < 0.005f)
            shown = wanted;
        Knob.Anchors = Anchors.At(shown, 0.5f);
        Knob.Offset = new(Inset * (1 - 2 * shown), 0);
        WhenOn.Color = WhenOn.Color.WithAlpha(shown);
    }
}
