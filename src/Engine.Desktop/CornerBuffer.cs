using Cloudlift.Engine.Drawing;
using Raylib_cs;

namespace Cloudlift.Engine.Desktop;

/// Corners and their order in the graphics card's memory; grows with what it is given.
sealed unsafe class CornerBuffer : IDisposable
{
    /// Place, picture place, then four values of four bytes: as in <see cref="Vertex"/>.
    static readonly (int Numbers, int Type, bool IsShare, int Offset)[] Layout =
    [
        (2, Rlgl.FLOAT, false, 0),
        (2, Rlgl.FLOAT, false, 8),
        (4, Rlgl.UNSIGNED_BYTE, true, 16),
        (4, Rlgl.UNSIGNED_BYTE, true, 20),
        (4, Rlgl.UNSIGNED_BYTE, true, 24),
        (4, Rlgl.UNSIGNED_BYTE, true, 28),
    ];

    uint array, corners, order;
    int cornerRoom, orderRoom, firstVertex;

    public void Fill(ReadOnlySpan<Vertex> vertices, ReadOnlySpan<ushort> indices)
    {
        if (array == 0)
            array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(array);
        fixed (Vertex* data = vertices)
        {
            if (vertices.Length > cornerRoom)
            {
                if (corners != 0)
                    Rlgl.UnloadVertexBuffer(corners);
                cornerRoom = vertices.Length * 3 / 2;
                corners = Rlgl.LoadVertexBuffer(null, cornerRoom * sizeof(Vertex), true);
            }
            Rlgl.UpdateVertexBuffer(corners, data, vertices.Length * sizeof(Vertex), 0);
        }
        fixed (ushort* data = indices)
        {
            if (indices.Length > orderRoom)
            {
                if (order != 0)
                    Rlgl.UnloadVertexBuffer(order);
                orderRoom = indices.Length * 3 / 2;
                order = Rlgl.LoadVertexBufferElement(null, orderRoom * sizeof(ushort), true);
            }
            Rlgl.UpdateVertexBufferElements(order, data, indices.Length * sizeof(ushort), 0);
        }
        PointTo(0);
    }

    public void Use() => Rlgl.EnableVertexArray(array);

    public void Draw(int fromVertex, int firstIndex, int indexCount)
    {
        if (fromVertex != firstVertex)
            PointTo(fromVertex);
        Rlgl.DrawVertexArrayElements(firstIndex, indexCount, null);
    }

    /// Indices have 16 bits; longer lists count them from a later corner.
    void PointTo(int vertex)
    {
        firstVertex = vertex;
        Rlgl.EnableVertexBuffer(corners);
        for (var i = 0u; i < Layout.Length; i++)
        {
            var (numbers, type, isShare, offset) = Layout[i];
            Rlgl.SetVertexAttribute(i, numbers, type, isShare, sizeof(Vertex), vertex * sizeof(Vertex) + offset);
            Rlgl.EnableVertexAttribute(i);
        }
    }

    public void Dispose()
    {
        if (array == 0)
            return;
        Rlgl.UnloadVertexBuffer(corners);
        Rlgl.UnloadVertexBuffer(order);
        Rlgl.UnloadVertexArray(array);
        array = 0;
    }
}
