using System.Numerics;

namespace Cloudlift.Engine.Text;

/// Turns an outline into a small picture that says for each pixel how far the rim is: half grey on the rim,
/// white inside, black outside. A shader makes sharp letters of any size, and outlines, from it.
sealed class DistanceField
{
    /// In pixels. A line may run into another stroke: each part is judged by itself.
    const float LongestPart = 0.75f;

    readonly int width, height;
    readonly float reach;
    readonly float[] distances;

    /// The lines that touch each row of pixels, the lowest row first.
    readonly List<Vector4>[] rows;

    DistanceField(int width, int height, float reach)
    {
        (this.width, this.height, this.reach) = (width, height, reach);
        distances = new float[width * height];
        Array.Fill(distances, reach * reach);
        rows = new List<Vector4>[height];
        for (var i = 0; i < height; i++)
            rows[i] = [];
    }

    /// The lines are in pixels, y up, within the picture; the top row is written first.
    public static void Draw(List<Vector4> lines, int width, int height, float reach, Span<byte> into, int stride)
    {
        var field = new DistanceField(width, height, reach);
        foreach (var line in lines)
            for (var row = (int)Math.Min(line.Y, line.W); row <= (int)Math.Max(line.Y, line.W); row++)
                field.rows[row].Add(line);
        foreach (var line in lines)
        {
            var parts = 1 + (int)(new Vector2(line.Z - line.X, line.W - line.Y).Length() / LongestPart);
            var from = 0;
            for (var i = 0; i < parts; i++)
                if (!field.IsRim(Part(line, i, i + 1, parts)))
                {
                    field.Measure(Part(line, from, i, parts));
                    from = i + 1;
                }
            field.Measure(Part(line, from, parts, parts));
        }
        field.Write(into, stride);
    }

    static Vector4 Part(Vector4 line, int from, int to, int of)
    {
        var (start, way) = (new Vector2(line.X, line.Y), new Vector2(line.Z - line.X, line.W - line.Y) / of);
        return new(start + way * from, start.X + way.X * to, start.Y + way.Y * to);
    }

    /// Strokes of a letter may overlap: their lines within the letter are no rim.
    bool IsRim(Vector4 line)
    {
        var middle = new Vector2(line.X + line.Z, line.Y + line.W) / 2;
        var aside = Vector2.Normalize(new Vector2(line.Y - line.W, line.Z - line.X)) * 0.02f;
        return !IsInside(middle + aside) || !IsInside(middle - aside);
    }

    bool IsInside(Vector2 point)
    {
        var turns = 0;
        foreach (var line in rows[(int)point.Y])
            if (Crosses(line, point.Y) && CrossingOf(line, point.Y) <= point.X)
                turns += line.Y < line.W ? 1 : -1;
        return turns != 0;
    }

    /// Only pixels within reach of a line need to know its distance.
    void Measure(Vector4 line)
    {
        var (a, b) = (new Vector2(line.X, line.Y), new Vector2(line.Z, line.W));
        if (a == b)
            return;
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
                ref var known = ref distances[y * width + x];
                known = Math.Min(known, (from - way * nearest).LengthSquared());
            }
    }

    void Write(Span<byte> into, int stride)
    {
        var crossings = new List<(float X, int Turn)>();
        for (var row = 0; row < height; row++)
        {
            var y = row + 0.5f;
            crossings.Clear();
            foreach (var line in rows[row])
                if (Crosses(line, y))
                    crossings.Add((CrossingOf(line, y), line.Y < line.W ? 1 : -1));
            crossings.Sort(static (a, b) => a.X.CompareTo(b.X));

            int next = 0, inside = 0;
            for (var x = 0; x < width; x++)
            {
                while (next < crossings.Count && crossings[next].X <= x + 0.5f)
                    inside += crossings[next++].Turn;
                var share = 0.5f * MathF.Sqrt(distances[row * width + x]) / reach;
                into[(height - 1 - row) * stride + x] = (byte)(255 * (inside != 0 ? 0.5f + share : 0.5f - share) + 0.5f);
            }
        }
    }

    static bool Crosses(Vector4 line, float y) => line.Y <= y != line.W <= y;
    static float CrossingOf(Vector4 line, float y) => line.X + (y - line.Y) / (line.W - line.Y) * (line.Z - line.X);
}
