using System.Numerics;
using System.Text.Json;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Match3;

/// A surface of any shape drawn from fifteen tiles, such as the board's ground or sand. Each tile lies on the corner
/// between four cells and shows those that belong to the surface.
public sealed class JoinedTiles
{
    /// Which cells around the corner belong: left above 1, right above 2, left below 4, right below 8.
    static readonly string?[] Names =
    [
        null, "rbCorner", "lbCorner", "downHoriz", "rtCorner", "rightVert", "lb_rtDiag", "ltInnerCorner",
        "ltCorner", "lt_rbDiag", "leftVert", "rtInnerCorner", "upHoriz", "lbInnerCorner", "rbInnerCorner", "default",
    ];

    /// Null for a tile that the sheet doesn't have: nothing is drawn there.
    readonly Vector4?[] pictures = new Vector4?[Names.Length];

    public JoinedTiles(Folder content, string name)
    {
        Texture = Pictures.Read(content, name);
        using var document = JsonDocument.Parse(content.Read($"art/{name}.json"));
        var frames = document.RootElement.GetProperty("frames");
        for (var i = 1; i < Names.Length; i++)
        {
            if (!frames.TryGetProperty(Names[i]!, out var tile))
            {
                Log.Error($"art/{name}.json has no tile \"{Names[i]}\"");
                continue;
            }
            var frame = tile.GetProperty("frame");
            float Of(string side) => frame.GetProperty(side).GetSingle();
            pictures[i] = new(Of("x") / Texture.Width, Of("y") / Texture.Height, (Of("x") + Of("w")) / Texture.Width, (Of("y") + Of("h")) / Texture.Height);
        }
    }

    public Texture Texture { get; }

    /// Fills the mesh with the surface of these cells.
    public void Draw(Mesh mesh, IEnumerable<Cell> cells, FieldPositionHelper positions)
    {
        mesh.Clear();
        var corners = new Dictionary<Cell, int>();
        foreach (var cell in cells)
        {
            // A corner is named by the cell to its upper right.
            Mark(cell, 2);
            Mark(cell + Cell.Right, 1);
            Mark(cell + Cell.Up, 8);
            Mark(cell + Cell.Right + Cell.Up, 4);
        }
        foreach (var (corner, belongs) in corners)
            if (pictures[belongs] is { } picture)
                Add(mesh, Rect.Around(positions.GetBottomLeftPosition(corner), positions.CellSize), picture);

        void Mark(Cell corner, int which) => corners[corner] = corners.GetValueOrDefault(corner) | which;
    }

    static void Add(Mesh mesh, Rect at, Vector4 picture)
    {
        var first = mesh.Add(new Corner(at.Min, new(picture.X, picture.W)));
        mesh.Add(new Corner(new(at.Right, at.Y), new(picture.Z, picture.W)));
        mesh.Add(new Corner(at.Max, new(picture.Z, picture.Y)));
        mesh.Add(new Corner(new(at.X, at.Top), new(picture.X, picture.Y)));
        mesh.AddTriangle(first, first + 1, first + 2);
        mesh.AddTriangle(first, first + 2, first + 3);
    }
}
