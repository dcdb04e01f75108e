using System.Numerics;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Field;

public static class Vector2IntHelper
{
    /// In the order in which every search tries them, so that ties end the same way everywhere.
    public static MapCell[] GetAdjacentXY(MapCell cell)
    {
        var (x, y) = cell;
        var a = x + (y & 1);
        return [new(a - 1, y + 1), new(a, y + 1), new(x + 1, y), new(a, y - 1), new(a - 1, y - 1), new(x - 1, y)];
    }

    /// Between the cells taken as points: what is nearer for a search, not for the eye.
    public static float Distance(MapCell a, MapCell b) => new Vector2(a.X - b.X, a.Y - b.Y).Length();
}
