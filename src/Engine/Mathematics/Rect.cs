using System.Numerics;

namespace Cloudlift.Engine.Mathematics;

/// A rectangle given by its lower left corner and its size, y pointing up.
public readonly record struct Rect(float X, float Y, float Width, float Height)
{
    public static Rect Between(Vector2 one, Vector2 other)
    {
        var low = Vector2.Min(one, other);
        var size = Vector2.Max(one, other) - low;
        return new Rect(low.X, low.Y, size.X, size.Y);
    }

    public static Rect Around(Vector2 centre, Vector2 size) => new(centre.X - size.X / 2, centre.Y - size.Y / 2, size.X, size.Y);

    public float Right => X + Width;
    public float Top => Y + Height;
    public Vector2 Min => new(X, Y);
    public Vector2 Max => new(Right, Top);
    public Vector2 Size => new(Width, Height);
    public Vector2 Centre => new(X + Width / 2, Y + Height / 2);

    public bool Contains(Vector2 point) => point.X >= X && point.X < Right && point.Y >= Y && point.Y < Top;
    public bool Overlaps(in Rect other) => X < other.Right && other.X < Right && Y < other.Top && other.Y < Top;

    /// What both cover; of no size when they do not meet.
    public Rect Intersect(in Rect other)
    {
        var low = Vector2.Max(Min, other.Min);
        var size = Vector2.Max(Vector2.Min(Max, other.Max) - low, Vector2.Zero);
        return new Rect(low.X, low.Y, size.X, size.Y);
    }
}
