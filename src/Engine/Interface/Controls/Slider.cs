using System.Numerics;

namespace Cloudlift.Engine.Interface;

/// A number set by moving a knob along the area. Reports every change, also one made by code.
public sealed class Slider : Control, IDragTarget
{
    public Slider() { }

    public Slider(float min, float max, float value = 0)
    {
        (Min, Max) = (min, max);
        Value = value;
    }

    public event Action<float>? Changed;

    public float Min { get; set { field = value; Show(); } }
    public float Max { get; set { field = value; Show(); } } = 1;
    public bool WholeNumbers { get; set; }

    /// Stretched from the left end to the knob.
    public Area? Bar { get; set { field = value; Show(); } }
    public Area? Knob { get; set { field = value; Show(); } }

    public float Value
    {
        get;
        set
        {
            value = Math.Clamp(WholeNumbers ? MathF.Round(value) : value, Min, Max);
            if (field == value)
                return;
            field = value;
            Show();
            Changed?.Invoke(value);
        }
    }

    /// From 0 at the left end to 1.
    public float Share => Max > Min ? (Value - Min) / (Max - Min) : 0;

    public override void Pressed(Pointer pointer)
    {
        base.Pressed(pointer);
        Follow(pointer);
    }

    void IDragTarget.Dragged(Pointer pointer) => Follow(pointer);
    void IDragTarget.DragEnded(Pointer pointer) { }

    void Follow(Pointer pointer)
    {
        var area = Area.Of(Object);
        var rect = area.Rect;
        if (Interactable && rect.Width > 0)
            Value = Min + (Max - Min) * Math.Clamp((area.FromScreen(pointer.Position).X - rect.X) / rect.Width, 0, 1);
    }

    void Show()
    {
        if (Bar is not null)
            Bar.Anchors = new(Vector2.Zero, new(Share, 1));
        if (Knob is not null)
            Knob.Anchors = Anchors.At(Share, 0.5f);
    }
}
