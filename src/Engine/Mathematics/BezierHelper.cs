using System.Numerics;

namespace Cloudlift.Engine.Mathematics;

/// Curved ways from one point to another.
public static class BezierHelper
{
    /// A point at this share of the way, pushed to its left by this share of its length.
    public static Vector2 GetControlPoint(Vector2 start, Vector2 finish, float t, float distance)
    {
        var way = finish - start;
        return start + way * Math.Clamp(t, 0, 1) + new Vector2(-way.Y, way.X) * distance;
    }

    /// A point at this share of the way, pushed in a direction by this share of its length.
    /// Ways to the upper left and to the lower right are always bent to the outside.
    public static Vector2 GetControlPointRelatedToSegments(Vector2 start, Vector2 finish, Vector2 direction, float t, float projection)
    {
        var way = finish - start;
        var push = way.Length() * (way is { X: < 0, Y: > 0 } ? Math.Abs(projection) : projection);
        var up = way is { X: > 0, Y: < 0 } ? Math.Abs(direction.Y) : direction.Y;
        return start + way * Math.Clamp(t, 0, 1) + push * new Vector2(direction.X, up);
    }

    /// Start, control point, end.
    public static Vector2 QuadraticBezier(float t, ReadOnlySpan<Vector2> points)
    {
        if (points.Length != 3)
            throw new FormatException($"A quadratic curve has 3 points, not {points.Length}");
        var left = 1 - t;
        return left * left * points[0] + 2 * t * left * points[1] + t * t * points[2];
    }

    /// Start, two control points, end.
    public static Vector2 CubicBezier(float t, ReadOnlySpan<Vector2> points)
    {
        if (points.Length != 4)
            throw new FormatException($"A cubic curve has 4 points, not {points.Length}");
        var left = 1 - t;
        return left * left * left * points[0] + 3 * t * left * left * points[1] + 3 * t * t * left * points[2] + t * t * t * points[3];
    }
}
