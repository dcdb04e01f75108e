namespace Cloudlift.Game.Match3;

/// Patterns of cells around a centre.
public static class PixelGeometryHelper
{
    /// From the lowest row up, each from the left.
    public static IEnumerable<Cell> FillSquare(int radius)
    {
        for (var y = -radius; y <= radius; y++)
            for (var x = -radius; x <= radius; x++)
                yield return new(x, y);
    }

    /// The centre first, then quarter by quarter mirrored.
    public static IEnumerable<Cell> FillCircle(float radius)
    {
        for (var x = 0; x <= radius; x++)
            for (var y = 0; x * x + y * y <= radius * radius; y++)
            {
                yield return new(x, y);
                if (y > 0)
                    yield return new(x, -y);
                if (x > 0)
                    yield return new(-x, -y);
                if (x > 0 && y > 0)
                    yield return new(-x, y);
            }
    }
}
