using System.Numerics;

namespace Cloudlift.Engine.Interface;

/// On an arc around the middle of the area. Angles are degrees, counter-clockwise from the right.
public sealed class Radial : Layout
{
    float distance, minAngle, maxAngle = 360, startAngle;

    public float Distance { get => distance; set { distance = value; Changed(); } }

    /// The first stands at the start angle; the others are spread over the way from the smallest to the largest.
    public float MinAngle { get => minAngle; set { minAngle = value; Changed(); } }
    public float MaxAngle { get => maxAngle; set { maxAngle = value; Changed(); } }
    public float StartAngle { get => startAngle; set { startAngle = value; Changed(); } }

    public override Vector2 Measure(float width)
    {
        var largest = Vector2.Zero;
        foreach (var child in Area.Of(Object).Below)
            if (child.IsLaidOut)
                largest = Vector2.Max(largest, child.Wanted(child.OwnSize, width));
        return new Vector2(2 * distance) + largest + Padding.Size;
    }

    internal override void Arrange(Area area)
    {
        var count = 0;
        foreach (var child in area.Below)
            if (child.IsLaidOut)
                count++;
        var way = maxAngle - minAngle;
        // On a full circle the last must not meet the first.
        var step = way / Math.Max(1, Math.Abs(way) >= 360 ? count : count - 1);
        var angle = startAngle;
        foreach (var child in area.Below)
        {
            if (!child.IsLaidOut)
                continue;
            var size = child.Wanted(child.OwnSize, float.PositiveInfinity);
            var (sin, cos) = MathF.SinCos(angle * (MathF.PI / 180));
            child.PlaceAt(area.SizeNow / 2 + distance * new Vector2(cos, sin) - size / 2, size);
            angle += step;
        }
    }
}
