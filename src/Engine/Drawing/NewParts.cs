using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Engine.Drawing;

/// Finds the parts of a picture that look different from last time: each square of it keeps a mark of all that one sees there,
/// in its order. The sea under an island may move as it likes.
/// <param name="square">In pixels.</param>
sealed class NewParts(int square = 32)
{
    /// One more part costs as much as painting so many squares.
    const int WorthAPart = 3;

    readonly HiddenParts hidden = new();
    readonly SeenSquares seen = new(square / HiddenParts.Square);
    ulong[] marks = [], before = [];
    int columns, rows;
    ulong frames;

    /// In pixels, y up. They may overlap.
    public List<Rect> Parts { get; } = [];

    /// Of the picture, from 0 to 1.
    public float Share { get; private set; }

    /// Compares these lists, drawn one over the other, with those of the last call.
    public void Find(ReadOnlySpan<DrawList> lists)
    {
        var size = lists[0].TargetSize;
        (columns, rows) = ((int)MathF.Ceiling(size.X / square), (int)MathF.Ceiling(size.Y / square));
        (marks, before) = (before, marks);
        if (marks.Length != columns * rows)
            marks = new ulong[columns * rows];
        var ground = Mix((ulong)size.X, (ulong)size.Y);
        if (lists[0].Background is { } colour)
            ground = Mix(ground, colour.Packed);
        Array.Fill(marks, ground);
        frames++;
        hidden.Begin(size, null);
        seen.Begin(columns, rows);
        for (var i = lists.Length - 1; i >= 0; i--)
            for (var command = lists[i].Commands.Length - 1; command >= 0; command--)
                Note(lists[i], lists[i].Commands[command]);
        Compare();
    }

    /// A picture that is itself painted part by part: only those that are new count. Shaders of their own may look anywhere in it.
    static NewParts? PartsOf(in DrawCommand command) =>
        command.Material.Shader == Material.Pictures.Shader && !command.Texture.Repeats ? (command.Texture as RenderTexture)?.News : null;

    static ulong MarkOf(in DrawCommand command)
    {
        var changes = command.Changes - (PartsOf(command) is null ? 0 : command.Texture.Version);
        var look = Mix(Mix((ulong)command.Texture.Number << 32 | (uint)command.Material.Number, (ulong)changes),
            command.Own is { } own ? (ulong)RuntimeHelpers.GetHashCode(own) : 0);
        if (command.Light is { } light)
            look = Mix(look, (ulong)light.GetHashCode());
        return command.Clip is { } clip ? Mix(Mix(look, Bits(clip.Min)), Bits(clip.Size)) : look;
    }

    /// The uppermost first.
    void Note(DrawList list, in DrawCommand command)
    {
        var look = command.Moves ? Mix(MarkOf(command), frames) : MarkOf(command);
        var quads = list.QuadsOf(command);
        for (var at = quads.Length - 4; at >= 0; at -= 4)
            Note(quads.Slice(at, 4), isQuad: true, command, look);
        if (!quads.IsEmpty)
            return;
        var order = list.Indices.Slice(command.FirstIndex, command.IndexCount);
        Span<Vertex> triangle = stackalloc Vertex[3];
        for (var at = order.Length - 3; at >= 0; at -= 3)
        {
            for (var i = 0; i < 3; i++)
                triangle[i] = list.Vertices[command.FirstVertex + order[at + i]];
            Note(triangle, isQuad: false, command, look);
        }
    }

    void Note(ReadOnlySpan<Vertex> corners, bool isQuad, in DrawCommand command, ulong mark)
    {
        hidden.See(corners, isQuad, command, seen);
        if (seen.IsEmpty)
            return;
        foreach (var bits in MemoryMarshal.Cast<Vertex, ulong>(corners))
            mark = Mix(mark, bits);
        var (parts, (left, low, right, top)) = (PartsOf(command), seen.Bounds);
        var inPicture = parts is null ? default : PictureUnder(corners, command.Texture);
        for (var y = low; y <= top; y++)
            for (var x = left; x <= right; x++)
                if (seen.Take(x, y))
                {
                    ref var here = ref marks[y * columns + x];
                    here = Mix(here, parts is null ? mark : Mix(mark, parts.MarkIn(new Vector2(x, y) * square, square, inPicture)));
                }
        seen.Clear();
    }

    /// From places in the target to those in the picture, in pixels of both, y up.
    static Matrix3x2 PictureUnder(ReadOnlySpan<Vertex> corners, Texture picture)
    {
        var size = new Vector2(picture.Width, picture.Height);
        var (a, b, c) = (corners[0].Place, corners[1].Place - corners[0].Place, corners[2].Place - corners[0].Place);
        var (u, v, w) = (On(corners[0]), On(corners[1]) - On(corners[0]), On(corners[2]) - On(corners[0]));
        return Matrix3x2.Invert(new(b.X, b.Y, c.X, c.Y, a.X, a.Y), out var toCorners) ? toCorners * new Matrix3x2(v.X, v.Y, w.X, w.Y, u.X, u.Y) : default;

        Vector2 On(in Vertex corner) => new Vector2(corner.Picture.X, 1 - corner.Picture.Y) * size;
    }

    /// Of all that is seen in a square of another picture, which shows this one. Its pixels blend with their neighbours.
    ulong MarkIn(Vector2 place, float size, in Matrix3x2 toHere)
    {
        var (a, b) = (Vector2.Transform(place, toHere), Vector2.Transform(place + new Vector2(size), toHere));
        var (c, d) = (Vector2.Transform(place + new Vector2(size, 0), toHere), Vector2.Transform(place + new Vector2(0, size), toHere));
        var low = (Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)) - Vector2.One) / square;
        var high = (Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)) + Vector2.One) / square;
        var mark = 0ul;
        for (var y = Math.Clamp((int)low.Y, 0, rows - 1); y <= Math.Clamp((int)high.Y, 0, rows - 1); y++)
            for (var x = Math.Clamp((int)low.X, 0, columns - 1); x <= Math.Clamp((int)high.X, 0, columns - 1); x++)
                mark = Mix(mark, marks[y * columns + x]);
        return mark;
    }

    static ulong Bits(Vector2 place) => (ulong)BitConverter.SingleToUInt32Bits(place.X) << 32 | BitConverter.SingleToUInt32Bits(place.Y);

    static ulong Mix(ulong mark, ulong with)
    {
        var mixed = (BitOperations.RotateLeft(mark, 29) ^ with) * 0x9E3779B97F4A7C15;
        return mixed ^ mixed >> 32;
    }

    void Compare()
    {
        Parts.Clear();
        Share = 0;
        if (before.Length != marks.Length)
            Add(new(0, 0, columns, rows));
        else
            for (var y = 0; y < rows; y++)
                for (var x = 0; x < columns; x++)
                {
                    var from = x;
                    while (x < columns && marks[y * columns + x] != before[y * columns + x])
                        x++;
                    if (x > from)
                        Add(new(from, y, x - from, 1));
                }
        for (var i = 0; i < Parts.Count; i++)
        {
            Share += Parts[i].Width * Parts[i].Height / (columns * rows);
            Parts[i] = new(Parts[i].X * square, Parts[i].Y * square, Parts[i].Width * square, Parts[i].Height * square);
        }
    }

    /// In squares. What lies near becomes one part.
    void Add(Rect part)
    {
        for (var i = Parts.Count - 1; i >= 0; i--)
        {
            var (other, low) = (Parts[i], Vector2.Min(Parts[i].Min, part.Min));
            var both = Vector2.Max(other.Max, part.Max) - low;
            if (both.X * both.Y > other.Width * other.Height + part.Width * part.Height + WorthAPart)
                continue;
            part = new(low.X, low.Y, both.X, both.Y);
            Parts.RemoveAt(i);
            i = Parts.Count; // larger, it may reach others
        }
        Parts.Add(part);
    }
}
