namespace Cloudlift.Game.Match3;

/// The cells that an explosion hits around its own.
///     foreach (var (offset, ring) in area.Cells) ... centre + offset ...
public sealed class BombArea
{
    readonly int radius, width;
    readonly int[] rings;
    readonly (Cell Offset, int Ring)[] cells;

    /// <param name="lockTime">seconds for which the places are locked; their items go at the end of it</param>
    /// <param name="mask">a row a string, the ring of each cell: 1 in the middle, 0 where nothing is hit</param>
    internal BombArea(float lockTime, params string[] mask)
    {
        LockTime = lockTime;
        width = mask.Length;
        radius = width / 2;
        rings = [.. mask.SelectMany(row => row.Where(char.IsDigit).Select(ring => ring - '0'))];
        cells = [.. Enumerable.Range(0, rings.Length).Where(i => rings[i] > 0).Select(i => (new Cell(i % width - radius, i / width - radius), rings[i]))];
    }

    public float LockTime { get; }

    /// Row by row from the lowest, each from the left. The ring only tells how late a cell lights up: all are hit at once.
    public ReadOnlySpan<(Cell Offset, int Ring)> Cells => cells;

    /// Also true for cells of the area that lie beyond the board.
    public bool Contains(Cell centre, Cell cell)
    {
        var (x, y) = (cell.X - centre.X + radius, cell.Y - centre.Y + radius);
        return (uint)x < (uint)width && (uint)y < (uint)width && rings[y * width + x] > 0;
    }
}
