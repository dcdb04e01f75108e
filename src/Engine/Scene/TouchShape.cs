using System.Numerics;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Engine.Scene;

/// A box, circle or capsule, in the units of the object that it sits on.
public readonly record struct Outline
{
    /// All three are a box whose edge lies this far out: of a circle the box is a point, of a capsule a line.
    readonly Rect core;
    readonly float radius;

    Outline(Rect core, float radius) => (this.core, this.radius) = (core, radius);

    public static Outline Box(Vector2 centre, Vector2 size) => new(Rect.Around(centre, size), 0);

    public static Outline Circle(Vector2 centre, float radius) => new(Rect.Around(centre, Vector2.Zero), radius);

    /// A box whose shorter sides are round: it lies when it is wider than high.
    public static Outline Capsule(Vector2 centre, Vector2 size)
    {
        var width = Math.Min(size.X, size.Y);
        return new(Rect.Around(centre, size - new Vector2(width)), width / 2);
    }

    public Rect Bounds => Rect.Around(core.Centre, core.Size + new Vector2(2 * radius));

    public bool Contains(Vector2 point) =>
        Vector2.DistanceSquared(point, Vector2.Clamp(point, core.Min, core.Max)) <= radius * radius;
}

/// Where a thing of the world is touched. Found by <see cref="Stage.TouchShapesAt"/> while it is on.
public sealed class TouchShape(Outline outline) : Component
{
    public Outline Outline { get; set; } = outline;

    public bool Contains(Vector2 world) =>
        Matrix3x2.Invert(Object.WorldMatrix, out var back) && Outline.Contains(Vector2.Transform(world, back));

    /// In the world.
    public Rect Bounds
    {
        get
        {
            var own = Outline.Bounds;
            var (a, b) = (Object.ToWorld(own.Min), Object.ToWorld(own.Max));
            var (c, d) = (Object.ToWorld(new(own.X, own.Top)), Object.ToWorld(new(own.Right, own.Y)));
            return Rect.Between(Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)), Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)));
        }
    }
}
