namespace Cloudlift.Game.Match3;

/// Walls as lines between grid points.
public static class WallsHelper
{
    public readonly record struct WallInfo(Cell Start, Cell End);

    /// The line that a step of one cell would cross.
    public static WallInfo GetStraightDirectionWall(Cell start, Cell direction)
    {
        var from = direction.X > 0 || direction.Y > 0 ? start + direction : start;
        return new(from, from + (direction.Y != 0 ? Cell.Right : Cell.Up));
    }

    /// The two cells that a wall parts: its start cell, and the one to the left or below.
    public static (Cell, Cell) GetNeighbors(in WallComponent wall) =>
        (wall.StartPosition, wall.StartPosition + (wall.IsVertical ? Cell.Left : Cell.Down));
}
