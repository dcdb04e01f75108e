using System.Numerics;

namespace Cloudlift.Engine.Drawing;

public readonly record struct Corner(Vector2 Place, Vector2 Picture, Color Tint)
{
    public Corner(Vector2 place, Vector2 picture) : this(place, picture, Color.White) { }
}

/// A flat shape of triangles, in units of the object that shows it. May be filled again at any time.
public sealed class Mesh
{
    readonly List<Corner> corners = [];
    readonly List<ushort> triangles = [];

    public ReadOnlySpan<Corner> Corners => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(corners);
    public ReadOnlySpan<ushort> Triangles => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(triangles);
    public int TriangleCount => triangles.Count / 3;

    /// The number by which triangles name the corner.
    public int Add(Corner corner)
    {
        if (corners.Count > ushort.MaxValue)
            throw new InvalidOperationException("A mesh has at most 65,536 corners");
        corners.Add(corner);
        return corners.Count - 1;
    }

    public void AddTriangle(int a, int b, int c)
    {
        triangles.Add((ushort)a);
        triangles.Add((ushort)b);
        triangles.Add((ushort)c);
    }

    public void Clear()
    {
        corners.Clear();
        triangles.Clear();
    }
}
