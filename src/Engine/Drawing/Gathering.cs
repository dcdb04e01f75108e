using System.Numerics;

namespace Cloudlift.Engine.Drawing;

/// Where things are sorted by depth, neighbours rarely share a texture, and every change of it is a draw call.
/// So whatever meets nothing that was drawn in between goes to the screen with an earlier command of its kind:
/// the picture stays the same.
sealed class Gathering
{
    /// What one thing has given to one command.
    struct Piece
    {
        public int Command, Corner, EndCorner, Index, EndIndex, Next;
        public Vector2 Low, High;

        /// When it is of one colour, as shadows are. Two of the same look alike whichever lies on top.
        public uint Colour;

        /// A pixel's breadth counts as touching.
        public readonly bool Meets(in Piece other) =>
            Low.X < other.High.X + 1 && other.Low.X < High.X + 1 && Low.Y < other.High.Y + 1 && other.Low.Y < High.Y + 1
            && (Colour != other.Colour || Colour == 0);
    }

    /// A command to be: a chain of pieces, and their common bounds.
    struct Batch
    {
        public int First, Last;
        public Piece Whole;
    }

    /// Fewer commands than this are left alone: what moves would join what stands still, which is kept as one picture.
    const int Worthwhile = 8;

    /// So many commands back a place is looked for.
    const int Furthest = 24;

    Piece[] pieces = new Piece[256];
    Batch[] batches = new Batch[64];
    Vertex[] corners = [];
    ushort[] indices = [];
    int pieceCount, batchCount, firstCommand, firstCorner, firstIndex, command, corner, index;

    /// What comes now may change places, what was there before stays.
    public void Begin(int commandCount, int cornerCount, int indexCount)
    {
        pieceCount = 0;
        command = firstCommand = Math.Max(commandCount - 1, 0);
        (corner, index) = (firstCorner, firstIndex) = (cornerCount, indexCount);
    }

    /// All that has come since the last call is one thing.
    public void Add(ReadOnlySpan<DrawCommand> commands, int cornerCount)
    {
        for (; corner < cornerCount; command++)
        {
            var (endCorner, endIndex) =
                (command + 1 < commands.Length ? commands[command + 1].FirstCorner : cornerCount, commands[command].FirstIndex + commands[command].IndexCount);
            if (endCorner > corner)
            {
                if (pieceCount == pieces.Length)
                    Array.Resize(ref pieces, pieceCount * 2);
                pieces[pieceCount++] = new Piece { Command = command, Corner = corner, EndCorner = endCorner, Index = index, EndIndex = endIndex, Next = -1 };
            }
            (corner, index) = (endCorner, endIndex);
        }
        command = Math.Max(commands.Length - 1, 0);
    }

    /// How many commands are left.
    public int Join(Span<DrawCommand> commands, Span<Vertex> vertices, Span<ushort> triangles)
    {
        if (commands.Length - firstCommand < Worthwhile || commands[^1].FirstVertex != commands[firstCommand].FirstVertex)
            return commands.Length;
        batchCount = 0;
        AddBatch(new Piece { Command = firstCommand });
        for (var i = 0; i < pieceCount; i++)
        {
            ref var piece = ref pieces[i];
            Measure(ref piece, vertices[piece.Corner..piece.EndCorner], commands[piece.Command].Material);
            Put(i, FindBatch(commands, piece));
        }
        if (firstCommand + batchCount == commands.Length)
            return commands.Length;
        Rewrite(commands, vertices, triangles);
        return firstCommand + batchCount;
    }

    static void Measure(ref Piece piece, ReadOnlySpan<Vertex> corners, Material material)
    {
        (piece.Low, piece.High) = (corners[0].Place, corners[0].Place);
        piece.Colour = material == Material.Pictures ? corners[0].Look.OnlyColour : 0;
        foreach (ref readonly var corner in corners[1..])
        {
            (piece.Low, piece.High) = (Vector2.Min(piece.Low, corner.Place), Vector2.Max(piece.High, corner.Place));
            if (corner.Look.OnlyColour != piece.Colour)
                piece.Colour = 0;
        }
    }

    int FindBatch(ReadOnlySpan<DrawCommand> commands, in Piece piece)
    {
        for (var i = batchCount - 1; i >= Math.Max(0, batchCount - Furthest); i--)
            if (commands[batches[i].Whole.Command].DrawsLike(commands[piece.Command]))
                return i;
            else if (Meets(batches[i], piece))
                break;
        return AddBatch(piece);
    }

    bool Meets(in Batch batch, in Piece piece)
    {
        if (batch.First >= 0 && batch.Whole.Meets(piece))
            for (var i = batch.First; i >= 0; i = pieces[i].Next)
                if (pieces[i].Meets(piece))
                    return true;
        return false;
    }

    int AddBatch(in Piece whole)
    {
        if (batchCount == batches.Length)
            Array.Resize(ref batches, batchCount * 2);
        batches[batchCount] = new Batch { First = -1, Whole = whole with { Colour = 0 } };
        return batchCount++;
    }

    void Put(int piece, int into)
    {
        ref var batch = ref batches[into];
        ref readonly var added = ref pieces[piece];
        if (batch.First < 0)
            (batch.First, batch.Whole.Low, batch.Whole.High) = (piece, added.Low, added.High);
        else
        {
            pieces[batch.Last].Next = piece;
            (batch.Whole.Low, batch.Whole.High) = (Vector2.Min(batch.Whole.Low, added.Low), Vector2.Max(batch.Whole.High, added.High));
        }
        batch.Last = piece;
    }

    /// Corners and triangles follow their commands.
    void Rewrite(Span<DrawCommand> commands, Span<Vertex> vertices, Span<ushort> triangles)
    {
        if (corners.Length < vertices.Length)
            corners = new Vertex[vertices.Length * 3 / 2];
        if (indices.Length < triangles.Length)
            indices = new ushort[triangles.Length * 3 / 2];
        var (toCorner, toIndex) = (firstCorner, firstIndex);
        for (var i = 0; i < batchCount; i++)
        {
            ref var command = ref commands[firstCommand + i];
            if (i > 0)
                command = commands[batches[i].Whole.Command] with { FirstCorner = toCorner, FirstIndex = toIndex };
            for (var at = batches[i].First; at >= 0; at = pieces[at].Next)
            {
                ref readonly var piece = ref pieces[at];
                vertices[piece.Corner..piece.EndCorner].CopyTo(corners.AsSpan(toCorner));
                for (var from = piece.Index; from < piece.EndIndex; from++)
                    indices[toIndex++] = (ushort)(triangles[from] + toCorner - piece.Corner);
                toCorner += piece.EndCorner - piece.Corner;
            }
            (command.IndexCount, command.CornerCount) = (toIndex - command.FirstIndex, toCorner - command.FirstCorner);
        }
        corners.AsSpan(firstCorner..toCorner).CopyTo(vertices[firstCorner..]);
        indices.AsSpan(firstIndex..toIndex).CopyTo(triangles[firstIndex..]);
    }
}
