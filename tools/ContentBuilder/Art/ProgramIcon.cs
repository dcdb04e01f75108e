using System.Buffers.Binary;
using System.Text;
using SkiaSharp;

namespace Cloudlift.ContentBuilder.Art;

/// The sign of the game's window, in the sizes that macOS shows of a program.
static class ProgramIcon
{
    /// The names that macOS gives them, and their pixels. Those for sharp screens stand beside plain ones of the same size.
    static readonly (string Kind, int Pixels)[] Sizes =
        [("ic11", 32), ("ic12", 64), ("ic07", 128), ("ic13", 256), ("ic08", 256), ("ic14", 512), ("ic09", 512), ("ic10", 1024)];

    public static void Save(string file, PicturePainter painter, PictureList list, string picture)
    {
        using var largest = painter.Paint(list, picture, Sizes[^1].Pixels);
        using var icon = new MemoryStream();
        foreach (var (kind, pixels) in Sizes)
        {
            using var size = largest.Resize(largest.Info.WithSize(pixels, pixels), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
            WritePart(icon, kind, Png.Pack(size));
        }
        using var whole = File.Create(file);
        WritePart(whole, "icns", icon.ToArray());
    }

    static void WritePart(Stream into, string kind, byte[] content)
    {
        Span<byte> head = stackalloc byte[8];
        Encoding.ASCII.GetBytes(kind, head);
        BinaryPrimitives.WriteInt32BigEndian(head[4..], content.Length + head.Length);
        into.Write(head);
        into.Write(content);
    }
}
