namespace Cloudlift.Game.Match3;

/// A figure that a swap can complete: the item that moves, its step, and where items of its colour must already stand.
/// All cells are counted from the item; the first one is its own.
public sealed record MoveVariant(Cell Direction, Cell[] Cells)
{
    public MoveVariant RotateClockwise90() => new(Turn(Direction), [.. Cells.Select(Turn)]);

    /// The same figure on the other side of the way.
    public MoveVariant MirrorX() => new(Direction, [.. Cells.Select(cell => cell with { X = -cell.X })]);

    static Cell Turn(Cell cell) => new(cell.Y, -cell.X);
}

/// All figures worth looking for, the best ones first, each in its four directions: up, right, down, left.
public static class MoveTemplates
{
    public const int RotationsCount = 4;

    static readonly MoveVariant
        Rainbow = Up((-1, 1), (-2, 1), (1, 1), (2, 1)),
        BombCorner = Up((0, 2), (0, 3), (1, 1), (2, 1)),
        BombT = Up((-1, 1), (1, 1), (0, 2), (0, 3)),
        Rocket = Up((-1, 1), (1, 1), (2, 1)),
        Boomerang = Up((0, 2), (1, 1), (1, 2)),
        Birdie = Up((1, 1), (-1, 1)),
        Knight = Up((1, 1), (2, 1)),
        Line = Up((0, 2), (0, 3));

    public static readonly IReadOnlyList<MoveVariant> PriorityOrdered =
    [
        .. new[]
        {
            Rainbow, BombCorner, BombCorner.MirrorX(), BombT, Rocket, Rocket.MirrorX(),
            Boomerang, Boomerang.MirrorX(), Birdie, Knight, Knight.MirrorX(), Line,
        }.SelectMany(Rotate),
    ];

    static MoveVariant Up(params (int X, int Y)[] cells) => new(Cell.Up, [Cell.Zero, .. cells.Select(cell => new Cell(cell.X, cell.Y))]);

    static IEnumerable<MoveVariant> Rotate(MoveVariant variant)
    {
        for (var i = 0; i < RotationsCount; i++, variant = variant.RotateClockwise90())
            yield return variant;
    }
}
