using System.Buffers.Binary;
using System.IO.Compression;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using NativeBlock = System.Runtime.InteropServices.NativeMemory;

namespace Cloudlift.Engine.Desktop;

/// Unpacks the kind of PNG that our pictures are (eight bits a colour, with or without opacity, not interlaced),
/// in half the time that the window library needs, which takes all kinds.
static unsafe class PngPicture
{
    const uint Opaque = 0xff000000;

    enum Filter : byte { None, Left, Above, Average, Nearest }

    /// Red, green, blue and opacity of each pixel, multiplied with the opacity. False when the file is of another kind, or damaged.
    public static bool TryRead(string file, int width, int height, Span<uint> pixels)
    {
        // Megabytes that are needed for a moment: the runtime would keep them.
        byte* content = null;
        try
        {
            using var handle = File.OpenHandle(file);
            var length = (int)RandomAccess.GetLength(handle);
            content = (byte*)NativeBlock.Alloc((nuint)length);
            return Read(content, RandomAccess.Read(handle, new Span<byte>(content, length), 0), width, height, pixels);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or InvalidDataException or ArgumentOutOfRangeException)
        {
            return false;
        }
        finally
        {
            NativeBlock.Free(content);
        }
    }

    static bool Read(byte* content, int size, int width, int height, Span<uint> pixels)
    {
        const int Signature = 8, Frame = 12;
        var file = new Span<byte>(content, size);
        var (bytesPerPixel, packed) = (0, 0);
        for (var at = Signature; at + Frame <= size;)
        {
            var length = BinaryPrimitives.ReadInt32BigEndian(file[at..]);
            var kind = file.Slice(at + 4, 4);
            var data = file.Slice(at + 8, length);
            at += length + Frame;
            if (kind.SequenceEqual("IHDR"u8))
            {
                var isOurs = BinaryPrimitives.ReadInt32BigEndian(data) == width
                    && BinaryPrimitives.ReadInt32BigEndian(data[4..]) == height && data[8] == 8 && data[12] == 0;
                bytesPerPixel = isOurs ? data[9] switch { 2 => 3, 6 => 4, _ => 0 } : 0;
                if (bytesPerPixel == 0)
                    return false;
            }
            else if (kind.SequenceEqual("tRNS"u8))
                return false;
            else if (kind.SequenceEqual("IDAT"u8))
            {
                // The pieces move together, over what has been read.
                data.CopyTo(file[packed..]);
                packed += length;
            }
        }
        if (bytesPerPixel == 0)
            return false;
        using var unpacked = new ZLibStream(new UnmanagedMemoryStream(content, packed), CompressionMode.Decompress);
        var row = new byte[1 + width * bytesPerPixel];
        // A pixel more at the left, of nothing, is what the first one of each row looks back at.
        uint[] above = new uint[width + 1], here = new uint[width + 1];
        for (var y = 0; y < height; y++)
        {
            unpacked.ReadExactly(row);
            Spread(row.AsSpan(1), here.AsSpan(1), bytesPerPixel);
            Restore((Filter)row[0], here, above);
            var line = pixels.Slice(y * width, width);
            here.AsSpan(1).CopyTo(line);
            if (bytesPerPixel == 4)
                PictureFile.Premultiply(MemoryMarshal.AsBytes(line));
            else
                foreach (ref var pixel in line)
                    pixel |= Opaque;
            (above, here) = (here, above);
        }
        return true;
    }

    static void Spread(ReadOnlySpan<byte> bytes, Span<uint> pixels, int bytesPerPixel)
    {
        if (bytesPerPixel == 4)
            bytes.CopyTo(MemoryMarshal.AsBytes(pixels));
        else
            for (var x = 0; x < pixels.Length; x++)
                pixels[x] = bytes[x * 3] | (uint)bytes[x * 3 + 1] << 8 | (uint)bytes[x * 3 + 2] << 16;
    }

    /// Each row tells only how it differs from what its neighbours let expect.
    static void Restore(Filter filter, uint[] here, uint[] above)
    {
        switch (filter)
        {
            case Filter.None:
                break;
            case Filter.Left:
                for (var x = 1; x < here.Length; x++)
                    here[x] = Add(here[x], here[x - 1]);
                break;
            case Filter.Above:
                for (var x = 1; x < here.Length && x < above.Length; x++)
                    here[x] = Add(here[x], above[x]);
                break;
            case Filter.Average:
                for (var x = 1; x < here.Length && x < above.Length; x++)
                    here[x] = Add(here[x], (here[x - 1] & above[x]) + (((here[x - 1] ^ above[x]) & 0xfefefefe) >> 1));
                break;
            case Filter.Nearest:
                AddNearest(here, above);
                break;
            default:
                throw new InvalidDataException($"A row of the picture is stored in an unknown way ({filter})");
        }
    }

    /// Four colours at once, each for itself.
    static uint Add(uint a, uint b) => (a & 0x7f7f7f7f) + (b & 0x7f7f7f7f) ^ (a ^ b) & 0x80808080;

    /// Of left, above and the one between them, whichever is nearest to left + above - between.
    static void AddNearest(uint[] here, uint[] above)
    {
        Vector128<short> left = default, between = default;
        for (var x = 1; x < here.Length && x < above.Length; x++)
        {
            var up = Wide(above[x]);
            var (toLeft, toUp) = (up - between, left - between);
            var toBetween = Vector128.Abs(toLeft + toUp);
            (toLeft, toUp) = (Vector128.Abs(toLeft), Vector128.Abs(toUp));
            var nearest = Vector128.ConditionalSelect(Vector128.LessThanOrEqual(toLeft, Vector128.Min(toUp, toBetween)), left,
                Vector128.ConditionalSelect(Vector128.LessThanOrEqual(toUp, toBetween), up, between));
            left = Wide(here[x]) + nearest & Vector128.Create((short)0xff);
            here[x] = Vector128.Narrow(left.AsUInt16(), left.AsUInt16()).AsUInt32().ToScalar();
            between = up;
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector128<short> Wide(uint pixel) => Vector128.WidenLower(Vector128.CreateScalar(pixel).AsByte()).AsInt16();
}
