namespace Cloudlift.Engine.Drawing;

/// The squares of a target in which one thing can be seen, each made of so many smaller ones on both sides.
sealed class SeenSquares(int smaller)
{
    bool[] squares = [];
    int columns;

    /// All of them lie between these, which they may touch.
    public (int Left, int Low, int Right, int Top) Bounds { get; private set; }

    public bool IsEmpty => Bounds.Left > Bounds.Right;

    public void Begin(int columns, int rows)
    {
        this.columns = columns;
        if (squares.Length != columns * rows)
            squares = new bool[columns * rows];
        Clear();
    }

    /// After all have been taken.
    public void Clear() => Bounds = (int.MaxValue, int.MaxValue, -1, -1);

    /// Counted in the smaller ones.
    public void Add(int x, int y)
    {
        (x, y) = (x / smaller, y / smaller);
        ref var square = ref squares[y * columns + x];
        if (square)
            return;
        square = true;
        var (left, low, right, top) = Bounds;
        Bounds = (Math.Min(left, x), Math.Min(low, y), Math.Max(right, x), Math.Max(top, y));
    }

    public bool Take(int x, int y)
    {
        ref var square = ref squares[y * columns + x];
        var had = square;
        square = false;
        return had;
    }
}
