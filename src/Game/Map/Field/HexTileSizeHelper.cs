using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Field;

/// Offsets are written for an even row. From an odd one, whatever lies in even rows is one further right.
public static class HexTileSizeHelper
{
    public static List<MapCell> GetCellsPositions(MapCell cell, IReadOnlyList<MapCell> tiles)
    {
        var cells = new List<MapCell>(tiles.Count);
        GetCellsPositionsNonAlloc(cell, tiles, cells);
        return cells;
    }

    /// Added to what the list holds.
    public static void GetCellsPositionsNonAlloc(MapCell cell, IReadOnlyList<MapCell> tiles, List<MapCell> result)
    {
        for (var i = 0; i < tiles.Count; i++)
            result.Add(new(cell.X + tiles[i].X + Shift(cell.Y, cell.Y + tiles[i].Y), cell.Y + tiles[i].Y));
    }

    /// The offsets around a footprint, each once.
    public static List<MapCell> GetContour(IReadOnlyList<MapCell> tiles) =>
        [.. tiles.SelectMany(Vector2IntHelper.GetAdjacentXY).Distinct().Where(cell => !tiles.Contains(cell))];

    /// The offset that leads from one cell to the other.
    public static MapCell GetDelta(MapCell from, MapCell to) => new(to.X - from.X - Shift(from.Y, to.Y), to.Y - from.Y);

    static int Shift(int from, int to) => from & ~to & 1;
}
