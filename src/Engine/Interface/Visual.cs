using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Interface;

/// Something that is seen on its object's area. Later siblings cover earlier ones, and children their parents.
public abstract class Visual : Component
{
    Area? area;

    public Area Area => area ??= Area.Of(Object);

    public Color Color { get; set; } = Color.White;

    /// Whether the pointer stops here; what lies behind gets it otherwise.
    public virtual bool TakesPointer { get; set; } = true;

    /// Draws on the object's place; everything is seen through groups of this opacity.
    protected internal abstract void Draw(DrawList list, float opacity);

    protected override void TurnedOn() => Area.Restructured();
    protected override void TurnedOff() => Area.Restructured();
}
