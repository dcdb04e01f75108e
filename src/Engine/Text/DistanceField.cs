using System.Numerics;

namespace Cloudlift.Engine.Text;

/// Turns an outline into a small picture that says for each pixel how far the rim is: half grey on the rim,
/// white inside, black outside. A shader makes sharp letters of any size, and outlines, from it.
static class DistanceField
{
    /// The lines are in pixels, y up, within the picture; the top row is written first.
    public static void Draw(List<Vector4> lines, int width, int height, float reach, Span<byte> into, int stride)
    {
        var distances = new float[width * height];
        Array.Fill(distances, reach * reach);
        foreach (var line in lines)
            if (IsRim(line, lines))
                Near(line, width, height, reach, distances);

        var crossings = new List<(float X, int Turn)>();
        for (var row = 0; row < height; row++)
        {
            var y = height - row - 0.5f;
            Cross(lines, y, crossings);
            int next = 0, inside = 0;
            for (var x = 0; x < width; x++)
            {
                while (next < crossings.Count && crossings[next].X <= x + 0.5f)
                    inside += crossings[next++].Turn;
                var share = 0.5f * MathF.Sqrt(distances[row * width + x]) / reach;
                into[row * stride + x] = (byte)(255 * (inside != 0 ? 0.5f + share : 0.5f - share) + 0.5f);
            }
        }
    }

    /// Only pixels within reach of a line need to know its distance.
    static void Near(Vector4 line, int width, int height, float reach, float[] distances)
    {
        var (a, b) = (new Vector2(line.X, line.Y), new Vector2(line.Z, line.W));
        var way = b - a;
        var share = 1 / way.LengthSquared();
        var (low, high) = (Vector2.Min(a, b) - new Vector2(reach), Vector2.Max(a, b) + new Vector2(reach));
        var (left, right) = (Math.Max(0, (int)low.X), Math.Min(width - 1, (int)high.X));
        var (bottom, top) = (Math.Max(0, (int)low.Y), Math.Min(height - 1, (int)high.Y));
        for (var y = bottom; y <= top; y++)
            for (var x = left; x <= right; x++)
            {
                var from = new Vector2(x + 0.5f, y + 0.5f) - a;
                var nearest = Math.Clamp(Vector2.Dot(from, way) * share, 0, 1);
                ref var known = ref distances[(height - 1 - y) * width + x];
                known = Math.Min(known, (from - way * nearest).LengthSquared());
            }
    }

    /// Strokes of a letter may overlap: their lines within the letter are no rim.
    static bool IsRim(Vector4 line, List<Vector4> lines)
    {
        var middle = new Vector2(line.X + line.Z, line.Y + line.W) / 2;
        var aside = Vector2.Normalize(new Vector2(line.Y - line.W, line.Z - line.X)) * 0.02f;
        return !IsInside(lines, middle + aside) || !IsInside(lines, middle - aside);
    }

    static bool IsInside(List<Vector4> lines, Vector2 point)
    {
        var turns = 0;
        foreach (var line in lines)
            if (CrossingAt(line, point.Y) is { } crossing && crossing.X <= point.X)
                turns += crossing.Turn;
        return turns != 0;
    }

    static void Cross(List<Vector4> lines, float y, List<(float X, int Turn)> crossings)
    {
        crossings.Clear();
        foreach (var line in lines)
            if (CrossingAt(line, y) is { } crossing)
                crossings.Add(crossing);
        crossings.Sort(static (a, b) => a.X.CompareTo(b.X));
    }

    static (float X, int Turn)? CrossingAt(Vector4 line, float y) =>
        line.Y <= y == line.W <= y ? null : (line.X + (y - line.Y) / (line.W - line.Y) * (line.Z - line.X), line.Y < line.W ? 1 : -1);
}
