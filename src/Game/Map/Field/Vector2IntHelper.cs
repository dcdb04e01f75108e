using System.Numerics;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Field;

public static class Vector2IntHelper
{
    /// In the order in which every search tries them, so that ties end the same way everywhere.
    public static MapCell[] GetAdjacentXY(MapCell cell)
    {
        var around = new MapCell[6];
        GetAdjacentXYNonAlloc(cell, around);
        return around;
    }

    public static void GetAdjacentXYNonAlloc(MapCell cell, Span<MapCell> around)
    {
        if (around.Length != 6)
            throw new ArgumentException("Adjanced tiles length must be 6 for the hex map!");
        var (x, y) = cell;
        var a = x + (y & 1);
        (around[0], around[1], around[2], around[3], around[4], around[5]) =
            (new(a - 1, y + 1), new(a, y + 1), new(x + 1, y), new(a, y - 1), new(a - 1, y - 1), new(x - 1, y));
    }

    /// Columns and rows together: no steps.
    public static int CellDistance(MapCell a, MapCell b) => Math.Abs(a.X - b.X) + Math.Abs(a.Y - b.Y);

    /// Between the cells taken as points: what is nearer for a search, not for the eye.
    public static float Distance(MapCell a, MapCell b) => new Vector2(a.X - b.X, a.Y - b.Y).Length();
}
