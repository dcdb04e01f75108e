namespace Cloudlift.Game.Match3;

/// The cells of the level and the rectangle around them. Filled once a level, from the document's tiles.
public sealed class FieldMatrixHelper
{
    readonly Dictionary<Cell, TileInfoScheme> fieldMatrix = [];

    public Cell Min { get; private set; }
    public Cell Max { get; private set; }
    public int XLength { get; private set; }
    public int YLength { get; private set; }

    /// In the order of the document.
    public IReadOnlyCollection<TileInfoScheme> Tiles => fieldMatrix.Values;

    /// False when the level names the cell a second time: the first record stays.
    public bool AddCell(TileInfoScheme tile)
    {
        var cell = new Cell(tile.Pos2IntX, tile.Pos2IntY);
        var first = fieldMatrix.Count == 0;
        if (!fieldMatrix.TryAdd(cell, tile))
            return false;
        Min = first ? cell : new(Math.Min(Min.X, cell.X), Math.Min(Min.Y, cell.Y));
        Max = first ? cell : new(Math.Max(Max.X, cell.X), Math.Max(Max.Y, cell.Y));
        XLength = Max.X - Min.X + 1;
        YLength = Max.Y - Min.Y + 1;
        return true;
    }

    /// A cell as its place in the rectangle, counted from its lower left corner.
    public Cell MatrixCorrection(Cell cell) => cell - Min;

    /// Whether such a corrected cell lies in the rectangle; it may still be a hole.
    public bool ContainsPosition(Cell corrected) =>
        (uint)corrected.X < (uint)XLength && (uint)corrected.Y < (uint)YLength;

    public bool ContainsCell(Cell cell) => fieldMatrix.ContainsKey(cell);

    public bool TryGetTileInfo(Cell cell, out TileInfoScheme tile) => fieldMatrix.TryGetValue(cell, out tile!);
}
