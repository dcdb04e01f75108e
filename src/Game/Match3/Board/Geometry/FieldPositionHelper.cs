using System.Numerics;

namespace Cloudlift.Game.Match3;

/// Where the cells lie in the world. Set once a level, before anything stands on the board.
public sealed class FieldPositionHelper
{
    /// The lower left corner of cell (0, 0).
    public Vector2 ZeroCell { get; set; }
    public Vector2 CellSize { get; set; } = Vector2.One;

    public Vector2 GetCellCenterPosition(Cell cell) => GetBottomLeftPosition(cell) + CellSize * 0.5f;
    public Vector3 GetCellCenterPosition(Cell cell, float z) => new(GetCellCenterPosition(cell), z);
    public Vector2 GetBottomLeftPosition(Cell cell) => ZeroCell + new Vector2(cell.X, cell.Y) * CellSize;

    /// The cell that holds a point; its lower and left edges belong to it.
    public Cell GetTile(Vector2 point) => new(
        (int)MathF.Floor((point.X - ZeroCell.X) / CellSize.X),
        (int)MathF.Floor((point.Y - ZeroCell.Y) / CellSize.Y));
    public Cell GetTile(Vector3 point) => GetTile(new Vector2(point.X, point.Y));

    public bool IsTheSameTile(Vector3 a, Vector3 b) => GetTile(a) == GetTile(b);
    public bool IsTheSameTile(Vector3 point, Cell cell) => GetTile(point) == cell;

    /// Counts steps along the grid: diagonal neighbours are 2 apart.
    public static bool IsNearTiles(Cell a, Cell b, int maxDistance) => Cell.Distance(a, b) <= maxDistance;
    public bool IsNearTiles(Vector3 a, Vector3 b, int maxDistance) => IsNearTiles(GetTile(a), GetTile(b), maxDistance);

    /// The way from b to a when they are near, else (0, 0).
    public static bool IsNearTiles(Cell a, Cell b, out Cell direction, int maxDistance)
    {
        var near = IsNearTiles(a, b, maxDistance);
        direction = near ? a - b : Cell.Zero;
        return near;
    }

    /// The centre of the cell that holds the point.
    public Vector3 ClearPosition(Vector3 point) => GetCellCenterPosition(GetTile(point), 0);
}
