using System.Numerics;

namespace Cloudlift.Engine.Mathematics;

/// A soft curve through points, walked at an even pace.
public sealed class SmoothLine
{
    const int StepsBetweenPoints = 16;

    readonly Vector2[] places;

    /// How far each place is from the beginning.
    readonly float[] distances;

    /// <param name="softness">How far the curve keeps its direction beside a point, against the way to the next one.</param>
    public SmoothLine(ReadOnlySpan<Vector2> points, float softness = 0.6f)
    {
        if (points.IsEmpty)
            throw new ArgumentException("A line needs at least one point");
        places = new Vector2[(points.Length - 1) * StepsBetweenPoints + 1];
        distances = new float[places.Length];
        places[0] = points[0];
        for (var i = 1; i < points.Length; i++)
        {
            var (from, to) = (points[i - 1], points[i]);
            var reach = softness * Vector2.Distance(from, to);
            // The ends have no direction of their own: they look at their neighbour's.
            var leave = from + reach * Direction(points, i - 1);
            var arrive = to - reach * Direction(points, i);
            if (i == 1)
                leave = (from + arrive) / 2;
            if (i == points.Length - 1)
                arrive = (to + leave) / 2;
            for (var step = 1; step <= StepsBetweenPoints; step++)
                places[(i - 1) * StepsBetweenPoints + step] = BezierHelper.CubicBezier((float)step / StepsBetweenPoints, [from, leave, arrive, to]);
        }
        for (var i = 1; i < places.Length; i++)
            distances[i] = distances[i - 1] + Vector2.Distance(places[i - 1], places[i]);
    }

    public float Length => distances[^1];

    public Vector2 At(float distance)
    {
        if (places.Length == 1)
            return places[0];
        var to = PlaceAfter(distance);
        var way = distances[to] - distances[to - 1];
        return Vector2.Lerp(places[to - 1], places[to], way > 0 ? Math.Clamp((distance - distances[to - 1]) / way, 0, 1) : 0);
    }

    /// The first place that lies further on, the last one at the end; never one without a way to it.
    int PlaceAfter(float distance)
    {
        var found = Array.BinarySearch(distances, distance);
        var at = Math.Clamp(found < 0 ? ~found : found + 1, 1, distances.Length - 1);
        while (at < distances.Length - 1 && distances[at] <= distance)
            at++;
        while (at > 1 && distances[at] == distances[at - 1])
            at--;
        return at;
    }

    static Vector2 Direction(ReadOnlySpan<Vector2> points, int at) => at == 0 || at == points.Length - 1
        ? Vector2.Zero
        : Unit(Unit(points[at] - points[at - 1]) + Unit(points[at + 1] - points[at]));

    static Vector2 Unit(Vector2 way) => way == Vector2.Zero ? way : Vector2.Normalize(way);
}
