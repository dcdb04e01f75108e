using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// A cell of a board that is only drawn up, without entities.
/// <param name="Position">where it lies on the board; walls stand there</param>
/// <param name="Colour">of the item on it, or null</param>
/// <param name="IsEmpty">a place without an item</param>
public readonly record struct MatrixCell(Cell Position, ComponentType? Colour, bool IsMovable, bool IsEmpty);

/// Finds a move on such a board: two or three cells of a colour and a neighbour that completes the line or the square.
/// <param name="matrix">from the lower left corner; holes are default</param>
public sealed class StaticMatrixSearch(MatrixCell[,] matrix, IReadOnlySet<WallsHelper.WallInfo> walls)
{
    static readonly Cell[] Neighbours = [Cell.Right, Cell.Left, Cell.Up, Cell.Down];

    /// Two cells of a square, seen from a third one. The fourth is to be filled.
    static readonly (Cell First, Cell Second)[] Squares =
        [(Cell.Right, Cell.Down), (Cell.Down, Cell.Left), (Cell.Up, Cell.Left), (Cell.Up, Cell.Right)];

    /// The second cell of a line, seen from the first one, and the places that would complete it.
    static readonly (Cell Second, Cell[] Places)[] Lines =
    [
        (Cell.Right, [Cell.Left, Cell.Right * 2]),
        (Cell.Up, [Cell.Down, Cell.Up * 2]),
        (Cell.Right * 2, [Cell.Right]),
        (Cell.Up * 2, [Cell.Up]),
    ];

    /// The board cells of the first move of the colour, the item to swap last; null when it has none.
    public Cell[]? CheckMatrixRow(ComponentType colour)
    {
        for (var x = 0; x < matrix.GetLength(0); x++)
            for (var y = 0; y < matrix.GetLength(1); y++)
                if (HasColour(new(x, y), colour) && (CheckSquares(new(x, y), colour) ?? CheckLines(new(x, y), colour)) is { } move)
                    return [.. move.Select(cell => At(cell).Position)];
        return null;
    }

    Cell[]? CheckSquares(Cell cell, ComponentType colour)
    {
        foreach (var (first, second) in Squares)
            if (HasColour(cell + first, colour) && HasColour(cell + second, colour)
                && Fill(cell + first + second, colour, cell, cell + first, cell + second) is { } move)
                return move;
        return null;
    }

    Cell[]? CheckLines(Cell cell, ComponentType colour)
    {
        foreach (var (second, places) in Lines)
            if (HasColour(cell + second, colour))
                foreach (var place in places)
                    if (Fill(cell + place, colour, cell, cell + second) is { } move)
                        return move;
        return null;
    }

    /// The cells with the neighbour of the place that can move into it.
    Cell[]? Fill(Cell place, ComponentType colour, params Cell[] cells)
    {
        if (At(place) is not ({ IsMovable: true } or { IsEmpty: true }))
            return null;
        foreach (var step in Neighbours)
            if (!walls.Contains(WallsHelper.GetStraightDirectionWall(At(place).Position, step)) && !cells.Contains(place + step)
                && At(place + step).IsMovable && HasColour(place + step, colour))
                return [.. cells, place + step];
        return null;
    }

    bool HasColour(Cell cell, ComponentType colour) => At(cell).Colour == colour;

    MatrixCell At(Cell cell) =>
        (uint)cell.X < (uint)matrix.GetLength(0) && (uint)cell.Y < (uint)matrix.GetLength(1) ? matrix[cell.X, cell.Y] : default;
}
