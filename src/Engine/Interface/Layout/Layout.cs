using System.Numerics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Interface;

public readonly record struct Edges(float Left, float Right, float Top, float Bottom)
{
    public Edges(float all) : this(all, all, all, all) { }
    public Edges(float sides, float ends) : this(sides, sides, ends, ends) { }

    public Vector2 Size => new(Left + Right, Top + Bottom);

    public static implicit operator Edges(float all) => new(all);
}

/// Puts the areas right below this one in order, and tells how much room they need.
public abstract class Layout : Component, IMeasured
{
    Edges padding;
    float spacing;
    Vector2 align = new(0.5f);

    public Edges Padding { get => padding; set { padding = value; Changed(); } }
    public float Spacing { get => spacing; set { spacing = value; Changed(); } }

    /// Where the content goes in a larger area: (0, 0) is the lower left, (1, 1) the upper right.
    public Vector2 Align { get => align; set { align = value; Changed(); } }

    public abstract Vector2 Measure(float width);

    internal abstract void Arrange(Area area);

    protected void Changed() => Object?.Get<Area>()?.Changed();

    protected override void TurnedOn() => Area.Of(Object).Restructured();
    protected override void TurnedOff() => Area.Of(Object).Restructured();
}
