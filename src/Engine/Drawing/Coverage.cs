namespace Cloudlift.Engine.Drawing;

/// Where a picture is solid and where it is empty, in equal squares that fill it: nothing need be drawn under what is solid.
public sealed class Coverage(int columns, int rows)
{
    /// What a square has; several at once when it is half and half. Parts of a picture put together have all that their squares have.
    public const byte Colour = 1, Gaps = 2;

    readonly byte[] squares = new byte[columns * rows];

    public int Columns => columns;
    public int Rows => rows;

    /// The top row first.
    public Span<byte> Row(int y) => squares.AsSpan(y * columns, columns);
}
