using System.Numerics;

namespace Cloudlift.Engine.Mathematics;

/// Where the cells of a map lie: how wide one is, and how far apart the rows are.
public readonly record struct HexGrid(float Width, float RowHeight)
{
    public Vector2 Centre(MapCell cell) => new((cell.X + (cell.Y & 1) * 0.5f) * Width, cell.Y * RowHeight);

    public MapCell CellAt(Vector2 world)
    {
        // Of a regular hexagon the rows lie 0.866 widths apart: there the nearest centre is the cell.
        var flat = Width * 0.8660254f / RowHeight;
        var (best, nearest) = (default(MapCell), float.MaxValue);
        var row = (int)MathF.Floor(world.Y / RowHeight);
        for (var y = row; y <= row + 1; y++)
        {
            var cell = new MapCell((int)MathF.Round(world.X / Width - (y & 1) * 0.5f), y);
            var way = world - Centre(cell);
            if ((way with { Y = way.Y * flat }).LengthSquared() is var distance && distance < nearest)
                (best, nearest) = (cell, distance);
        }
        return best;
    }
}
