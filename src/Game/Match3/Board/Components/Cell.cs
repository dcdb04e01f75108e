namespace Cloudlift.Game.Match3;

/// A cell of the board, or a step from one to another: x grows to the right, y grows upwards.
public readonly record struct Cell(int X, int Y)
{
    public static readonly Cell Zero = new(0, 0);
    public static readonly Cell Up = new(0, 1);
    public static readonly Cell Right = new(1, 0);
    public static readonly Cell Down = new(0, -1);
    public static readonly Cell Left = new(-1, 0);

    public static Cell operator +(Cell a, Cell b) => new(a.X + b.X, a.Y + b.Y);
    public static Cell operator -(Cell a, Cell b) => new(a.X - b.X, a.Y - b.Y);
    public static Cell operator -(Cell a) => new(-a.X, -a.Y);
    public static Cell operator *(Cell a, int times) => new(a.X * times, a.Y * times);

    /// Steps along the grid: 1 to the four neighbours, 2 to the diagonal ones.
    public static int Distance(Cell a, Cell b) => Math.Abs(a.X - b.X) + Math.Abs(a.Y - b.Y);

    public override string ToString() => $"({X}, {Y})";
}
