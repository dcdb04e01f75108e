using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Engine.Drawing;

/// Finds the parts of the window that look different from last time: each square of it keeps a mark of all that was drawn there,
/// in its order.
sealed class NewParts
{
    /// In pixels.
    const int Square = 32;

    /// One more part costs as much as painting so many squares.
    const int WorthAPart = 12;

    ulong[] marks = [], before = [];
    int columns, rows;
    ulong frames;

    /// In pixels, y up. They may overlap.
    public List<Rect> Parts { get; } = [];

    /// Of the window, from 0 to 1.
    public float Share { get; private set; }

    /// Compares these lists, drawn one over the other, with those of the last call.
    public void Find(ReadOnlySpan<DrawList> lists)
    {
        var size = lists[0].TargetSize;
        (columns, rows) = ((int)MathF.Ceiling(size.X / Square), (int)MathF.Ceiling(size.Y / Square));
        (marks, before) = (before, marks);
        if (marks.Length != columns * rows)
            marks = new ulong[columns * rows];
        var ground = Mix((ulong)size.X, (ulong)size.Y);
        if (lists[0].Background is { } colour)
            ground = Mix(ground, colour.Packed);
        Array.Fill(marks, ground);
        frames++;
        foreach (var list in lists)
            foreach (ref readonly var command in list.Commands)
                Note(list, command);
        Compare();
    }

    /// Two lists with the same one make the same picture, wherever they are drawn.
    public static ulong MarkOf(DrawList list)
    {
        var mark = Bits(list.TargetSize);
        foreach (ref readonly var command in list.Commands)
        {
            mark = Mix(Mix(mark, MarkOf(command)), (ulong)command.IndexCount);
            foreach (var index in list.Indices.Slice(command.FirstIndex, command.IndexCount))
                foreach (var bits in MemoryMarshal.Cast<Vertex, ulong>(new ReadOnlySpan<Vertex>(in list.Vertices[command.FirstVertex + index])))
                    mark = Mix(mark, bits);
        }
        return mark;
    }

    static ulong MarkOf(in DrawCommand command)
    {
        var look = Mix(Mix((ulong)command.Texture.Number << 32 | (uint)command.Material.Number, (ulong)command.Changes),
            command.Own is { } own ? (ulong)RuntimeHelpers.GetHashCode(own) : 0);
        if (command.Light is { } light)
            look = Mix(look, (ulong)light.GetHashCode());
        return command.Clip is { } clip ? Mix(Mix(look, Bits(clip.Min)), Bits(clip.Size)) : look;
    }

    void Note(DrawList list, in DrawCommand command)
    {
        var look = command.Moves ? Mix(MarkOf(command), frames) : MarkOf(command);
        var order = list.Indices.Slice(command.FirstIndex, command.IndexCount);
        var corners = list.Vertices[command.FirstVertex..];
        // Two triangles at a time: mostly they are a quad.
        for (; !order.IsEmpty; order = order[Math.Min(6, order.Length)..])
        {
            var isQuad = order.Length >= 6 && order[3] == order[0] && order[4] == order[2];
            var (mark, low, high) = (look, new Vector2(float.MaxValue), new Vector2(float.MinValue));
            for (var i = 0; i < Math.Min(6, order.Length); i++)
            {
                if (isQuad && i is 3 or 4)
                    continue;
                ref readonly var corner = ref corners[order[i]];
                (low, high) = (Vector2.Min(low, corner.Place), Vector2.Max(high, corner.Place));
                foreach (var bits in MemoryMarshal.Cast<Vertex, ulong>(new ReadOnlySpan<Vertex>(in corner)))
                    mark = Mix(mark, bits);
            }
            if (command.Clip is { } edge)
                (low, high) = (Vector2.Max(low, edge.Min - Vector2.One), Vector2.Min(high, edge.Max + Vector2.One));
            Note(mark, low, high);
        }
    }

    void Note(ulong mark, Vector2 low, Vector2 high)
    {
        var (left, right) = (Math.Max(0, (int)MathF.Floor(low.X / Square)), Math.Min(columns - 1, (int)MathF.Floor(high.X / Square)));
        var (bottom, top) = (Math.Max(0, (int)MathF.Floor(low.Y / Square)), Math.Min(rows - 1, (int)MathF.Floor(high.Y / Square)));
        for (var y = bottom; y <= top; y++)
            for (var x = left; x <= right; x++)
                marks[y * columns + x] = Mix(marks[y * columns + x], mark);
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
            Parts[i] = new(Parts[i].X * Square, Parts[i].Y * Square, Parts[i].Width * Square, Parts[i].Height * Square);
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
