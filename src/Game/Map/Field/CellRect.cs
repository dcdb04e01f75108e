using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Field;

/// A rectangle of cells, which can be numbered row by row.
public readonly record struct CellRect(int X, int Y, int Width, int Height)
{
    public bool Contains(MapCell cell) => (uint)(cell.X - X) < (uint)Width && (uint)(cell.Y - Y) < (uint)Height;

    /// Only for cells inside.
    public int IndexOf(MapCell cell) => cell.X - X + Width * (cell.Y - Y);

    public MapCell CellOf(int index) => new(X + index % Width, Y + index / Width);
}
