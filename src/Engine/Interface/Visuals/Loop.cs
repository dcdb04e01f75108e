using System.Numerics;
using Cloudlift.Engine.Drawing;

namespace Cloudlift.Engine.Interface;

public enum LineJoin { Bevel, Miter }

/// A closed line through points of the object's own space.
public sealed class Loop : Visual
{
    /// Sharper corners than this many half widths are cut off.
    const float LongestMiter = 4;

    /// The line is drawn like letters, from distances to its edges, and so has the same smooth rim:
    /// dark on both sides, half grey at its edges, white in the middle.
    static readonly Texture Across = Texture.Grey("line", 5, 1, [0, 128, 255, 128, 0]);

    readonly List<Vector2> points = [];
    Vertex[] corners = [];
    ushort[] triangles = [];
    bool isKnown;

    public Loop() => TakesPointer = false;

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
        list.Use(Across, Material ?? Material.Letters, Own);
        list.Triangles(Object.WorldMatrix, corners, triangles);
    }

    /// Each point has the two corners of the line that comes, the two of the line that goes, and the middle of their joint.
    void Build()
    {
        isKnown = true;
        var count = points.Count;
        corners = new Vertex[5 * count];
        triangles = new ushort[12 * count];
        for (var i = 0; i < count; i++)
        {
            var (before, here, after) = (points[(i + count - 1) % count], points[i], points[(i + 1) % count]);
            var (come, go) = (Aside(before, here), Aside(here, after));
            var miter = (come + go) / Math.Max(0.0001f, 1 + Vector2.Dot(come, go));
            if (Join == LineJoin.Miter && miter.Length() < LongestMiter)
                come = go = miter;
            var own = 5 * i;
            // Twice as wide as the line is seen: the texture is half grey half way.
            Set(own, here + come * Width, 0.1f);
            Set(own + 1, here - come * Width, 0.9f);
            Set(own + 2, here + go * Width, 0.1f);
            Set(own + 3, here - go * Width, 0.9f);
            Set(own + 4, here, 0.5f);

            var next = 5 * ((i + 1) % count);
            ReadOnlySpan<int> order = [own + 2, own + 3, next + 1, own + 2, next + 1, next, own + 4, own, own + 2, own + 4, own + 1, own + 3];
            for (var n = 0; n < order.Length; n++)
                triangles[12 * i + n] = (ushort)order[n];
        }
    }

    void Set(int corner, Vector2 place, float across) => (corners[corner].Place, corners[corner].Picture) = (place, new(across, 0.5f));

    static Vector2 Aside(Vector2 from, Vector2 to)
    {
        var way = Vector2.Normalize(to - from);
        return new(-way.Y, way.X);
    }
}
