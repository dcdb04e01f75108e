using System.Numerics;
using Cloudlift.Engine.Drawing;

namespace Cloudlift.Engine.Interface;

public enum LineJoin { Bevel, Miter }

/// A closed line through points of the object's own space.
public sealed class Loop : Visual
{
    /// Sharper corners than this many half widths are cut off.
    const float LongestMiter = 4;

    readonly List<Vector2> points = [];
    Vertex[] corners = [];
    ushort[] triangles = [];
    bool isKnown;

    public Loop() => TakesPointer = false;

    public IReadOnlyList<Vector2> Points => points;

    public float Width { get; set { field = value; isKnown = false; } } = 4;
    public LineJoin Join { get; set { field = value; isKnown = false; } }

    public void SetPoints(ReadOnlySpan<Vector2> now)
    {
        if (now.SequenceEqual(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(points)))
            return;
        points.Clear();
        points.AddRange(now);
        isKnown = false;
    }

    protected internal override void Draw(DrawList list, float opacity)
    {
        if (points.Count < 3 || Width <= 0)
            return;
        if (!isKnown)
            Build();
        var look = LookThrough(opacity);
        foreach (ref var corner in corners.AsSpan())
            corner.Look = look;
        list.Use(Texture.White, Material, Own);
        list.Triangles(Object.WorldMatrix, corners, triangles);
    }

    /// Each point has an inner and an outer corner for the line that comes and one for the line that goes.
    void Build()
    {
        isKnown = true;
        var count = points.Count;
        corners = new Vertex[4 * count];
        triangles = new ushort[18 * count];
        for (var i = 0; i < count; i++)
        {
            var (before, here, after) = (points[(i + count - 1) % count], points[i], points[(i + 1) % count]);
            var (come, go) = (Aside(before, here), Aside(here, after));
            var half = Width / 2;
            var miter = (come + go) / Math.Max(0.0001f, 1 + Vector2.Dot(come, go));
            if (Join == LineJoin.Miter && miter.Length() < LongestMiter)
                come = go = miter;
            (corners[4 * i].Place, corners[4 * i + 1].Place) = (here + come * half, here - come * half);
            (corners[4 * i + 2].Place, corners[4 * i + 3].Place) = (here + go * half, here - go * half);

            var next = 4 * ((i + 1) % count);
            var own = 4 * i;
            ReadOnlySpan<int> order =
            [
                own + 2, own + 3, next, own + 3, next + 1, next,
                own, own + 1, own + 2, own + 1, own + 3, own + 2,
                own, own + 3, own + 2, own + 1, own + 3, own,
            ];
            for (var n = 0; n < order.Length; n++)
                triangles[18 * i + n] = (ushort)order[n];
        }
        foreach (ref var corner in corners.AsSpan())
            corner.Picture = new(0.5f);
    }

    static Vector2 Aside(Vector2 from, Vector2 to)
    {
        var way = Vector2.Normalize(to - from);
        return new(-way.Y, way.X);
    }
}
