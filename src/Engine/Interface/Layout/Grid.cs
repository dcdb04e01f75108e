using System.Numerics;

namespace Cloudlift.Engine.Interface;

/// Cells of one size, row by row from the top.
public sealed class Grid(float cellWidth, float cellHeight) : Layout
{
    Vector2 cell = new(cellWidth, cellHeight);
    int columns;

    public Vector2 Cell { get => cell; set { cell = value; Changed(); } }

    /// 0 takes as many as fit side by side.
    public int Columns { get => columns; set { columns = value; Changed(); } }

    public override Vector2 Measure(float width)
    {
        var count = Count(Area.Of(Object));
        var across = Across(count, width - Padding.Size.X);
        return count == 0 ? Padding.Size : Padding.Size + SizeOf(Math.Min(across, count), (count + across - 1) / across);
    }

    internal override void Arrange(Area area)
    {
        var count = Count(area);
        if (count == 0)
            return;
        var room = area.SizeNow - Padding.Size;
        var across = Across(count, room.X);
        var all = SizeOf(Math.Min(across, count), (count + across - 1) / across);
        var top = Padding.Bottom + room.Y - (room.Y - all.Y) * (1 - Align.Y);
        var i = 0;
        foreach (var child in area.Below)
        {
            if (!child.IsLaidOut)
                continue;
            var (row, column) = (i / across, i % across);
            var inRow = Math.Min(across, count - row * across);
            var left = Padding.Left + (room.X - SizeOf(inRow, 1).X) * Align.X;
            child.PlaceAt(new(left + column * (cell.X + Spacing), top - cell.Y - row * (cell.Y + Spacing)), cell);
            i++;
        }
    }

    Vector2 SizeOf(int across, int down) => new(across * (cell.X + Spacing) - Spacing, down * (cell.Y + Spacing) - Spacing);

    int Across(int count, float room) => columns > 0 ? columns
        : float.IsFinite(room) ? Math.Max(1, (int)((room + Spacing) / (cell.X + Spacing)))
        : Math.Max(1, count);

    static int Count(Area area)
    {
        var count = 0;
        foreach (var child in area.Below)
            if (child.IsLaidOut)
                count++;
        return count;
    }
}
