using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Interface;

/// Something that is seen on its object's area. Later siblings cover earlier ones, and children their parents.
public abstract class Visual : Component
{
    /// Of a picture that is shown at its own size, in canvas units: two pixels are one unit, so that it is still
    /// sharp in a window twice as large as the reference.
    public const float PixelSize = 0.5f;

    Area? area;

    public Area Area => area ??= Area.Of(Object);

    public Color Color { get; set; } = Color.White;

    /// From 0 to 1: loses its colours.
    public float Grey { get; set; }

    /// The same, from a <see cref="GrayScale"/> above: neither takes the other's back.
    internal float GreyFromAbove;

    protected float ShownGrey => Math.Max(Grey, GreyFromAbove);

    /// Mixed into its colours, as far as the alpha says.
    public Color Fill { get; set; }

    /// None is the plain picture. Shared: copy it before changing values for one visual.
    public Material? Material { get; set; }

    /// Shader values of this one visual, over those of its material.
    public ShaderParameters? Own { get; set; }

    /// Whether the pointer stops here; what lies behind gets it otherwise.
    public bool TakesPointer { get; set; } = true;

    /// Draws on the object's place; everything is seen through groups of this opacity.
    protected internal abstract void Draw(DrawList list, float opacity);

    protected Look LookThrough(float opacity) => new Look(Color) { Grey = ShownGrey, Fill = Fill.Packed }.Faded(opacity);

    /// What it shows is now of another size; matters to areas that fit what they hold.
    protected void WantsOtherSize()
    {
        if (Object?.Get<Area>() is { Fit: not Fit.None } fitting)
            fitting.Changed();
    }

    protected override void TurnedOn() => Area.Restructured();
    protected override void TurnedOff() => Area.Restructured();
}
