using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using NativeBlock = System.Runtime.InteropServices.NativeMemory;

namespace Cloudlift.Engine.Desktop;

/// Unpacks lossless WebP: what a published game's pictures are, but those that it starts with. They are a quarter smaller than PNG.
static unsafe class WebpPicture
{
    const int Head = 20, Literals = 256, Lengths = 24, Distances = 40;
    const uint Opaque = 0xff000000;

    enum Step { Predict, TurnColours, SubtractGreen, Palette }

    /// What was done to the pixels before they were packed; each square of 1 &lt;&lt; Bits pixels has its own way to do it.
    readonly record struct Change(Step Step, int Bits, int Width, uint[] Data);

    /// The codes for one part of the picture: green with lengths and cached colours, red, blue, opacity, distance.
    sealed record Codes(uint[] Green, uint[] Red, uint[] Blue, uint[] Alpha, uint[] Distance);

    /// Red, green, blue and opacity of each pixel, multiplied with the opacity. False when the file is of another kind, or damaged.
    public static bool TryRead(string file, int width, int height, Span<uint> pixels)
    {
        byte* content = null;
        try
        {
            using var handle = File.OpenHandle(file);
            var length = (int)RandomAccess.GetLength(handle);
            content = (byte*)NativeBlock.AllocZeroed((nuint)length + 2 * Bits.Ahead);
            var bytes = new Span<byte>(content, length);
            if (RandomAccess.Read(handle, bytes, 0) < length || length < Head || !bytes[8..16].SequenceEqual("WEBPVP8L"u8))
                return false;
            var bits = new Bits(content + Head, content + length);
            if (bits.Take(8) != 0x2f || bits.Take(14) + 1 != width || bits.Take(14) + 1 != height || bits.Take(4) > 1)
                return false;
            Read(ref bits, width, height, pixels[..(width * height)]);
            return true;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or InvalidDataException or ArgumentException or IndexOutOfRangeException)
        {
            return false;
        }
        finally
        {
            NativeBlock.Free(content);
        }
    }

    static void Read(ref Bits bits, int width, int height, Span<uint> pixels)
    {
        var changes = new Stack<Change>();
        var packedWidth = width;
        while (bits.Take(1) == 1)
        {
            var step = (Step)bits.Take(2);
            var (size, data) = (0, Array.Empty<uint>());
            if (step is Step.Predict or Step.TurnColours)
            {
                size = bits.Take(3) + 2;
                data = Part(ref bits, Squares(packedWidth, size), Squares(height, size));
            }
            else if (step == Step.Palette)
            {
                data = Part(ref bits, bits.Take(8) + 1, 1);
                for (var i = 1; i < data.Length; i++)
                    data[i] = Add(data[i], data[i - 1]);
                // Few colours: several pixels lie in one.
                size = data.Length switch { <= 2 => 3, <= 4 => 2, <= 16 => 1, _ => 0 };
            }
            changes.Push(new(step, size, packedWidth, data));
            if (step == Step.Palette)
                packedWidth = Squares(packedWidth, size);
        }
        Unpack(ref bits, packedWidth, height, isWhole: true, pixels[..(packedWidth * height)]);
        foreach (var change in changes)
            Undo(change, height, pixels);
        foreach (ref var pixel in pixels)
            pixel = pixel & 0xff00ff00 | pixel >> 16 & 0xff | (pixel & 0xff) << 16;
        PictureFile.Premultiply(MemoryMarshal.AsBytes(pixels));
    }

    static int Squares(int length, int bits) => length + (1 << bits) - 1 >> bits;

    static uint[] Part(ref Bits bits, int width, int height)
    {
        var part = new uint[width * height];
        Unpack(ref bits, width, height, isWhole: false, part);
        return part;
    }

    static void Unpack(ref Bits bits, int width, int height, bool isWhole, Span<uint> pixels)
    {
        var cacheBits = bits.Take(1) == 1 ? bits.Take(4) : 0;
        if (cacheBits > 11)
            throw new InvalidDataException();
        var cache = cacheBits > 0 ? new uint[1 << cacheBits] : [];
        var cacheShift = 32 - cacheBits;

        // Which codes hold where.
        var (squareBits, squares, count) = (0, Array.Empty<uint>(), 1);
        if (isWhole && bits.Take(1) == 1)
        {
            squareBits = bits.Take(3) + 2;
            squares = Part(ref bits, Squares(width, squareBits), Squares(height, squareBits));
            foreach (ref var square in squares.AsSpan())
            {
                square = square >> 8 & 0xffff;
                count = Math.Max(count, (int)square + 1);
            }
        }
        var all = new Codes[count];
        for (var i = 0; i < count; i++)
            all[i] = new(PrefixCode.Read(ref bits, Literals + Lengths + cache.Length), PrefixCode.Read(ref bits, Literals),
                PrefixCode.Read(ref bits, Literals), PrefixCode.Read(ref bits, Literals), PrefixCode.Read(ref bits, Distances));

        var codes = all[0];
        var squareMask = squares.Length > 0 ? (1 << squareBits) - 1 : -1;
        var (x, y) = (0, 0);
        for (var at = 0; at < pixels.Length;)
        {
            if ((x & squareMask) == 0 && squares.Length > 0)
                codes = all[squares[(y >> squareBits) * Squares(width, squareBits) + (x >> squareBits)]];
            bits.Fill();
            var green = PrefixCode.Next(ref bits, codes.Green);
            if (green is >= Literals and < Literals + Lengths)
            {
                var length = Number(ref bits, green - Literals);
                bits.Fill();
                var distance = Distance(Number(ref bits, PrefixCode.Next(ref bits, codes.Distance)), width);
                if (distance > at || length > pixels.Length - at)
                    throw new InvalidDataException();
                for (var end = at + length; at < end; at++)
                {
                    var pixel = pixels[at] = pixels[at - distance];
                    if (cacheBits > 0)
                        cache[pixel * 0x1e35a7bd >> cacheShift] = pixel;
                }
                x += length;
                while (x >= width)
                    (x, y) = (x - width, y + 1);
                if ((x & squareMask) != 0 && squares.Length > 0 && at < pixels.Length)
                    codes = all[squares[(y >> squareBits) * Squares(width, squareBits) + (x >> squareBits)]];
                continue;
            }
            uint colour;
            if (green < Literals)
            {
                colour = (uint)green << 8 | (uint)PrefixCode.Next(ref bits, codes.Red) << 16 | (uint)PrefixCode.Next(ref bits, codes.Blue);
                bits.Fill();
                colour |= (uint)PrefixCode.Next(ref bits, codes.Alpha) << 24;
                if (cacheBits > 0)
                    cache[colour * 0x1e35a7bd >> cacheShift] = colour;
            }
            else
                colour = cache[green - Literals - Lengths];
            pixels[at++] = colour;
            if (++x == width)
                (x, y) = (0, y + 1);
        }
    }

    /// Small numbers have codes of their own, large ones share one with so many bits more.
    static int Number(ref Bits bits, int code)
    {
        if (code < 4)
            return code + 1;
        var more = code - 2 >> 1;
        return (2 + (code & 1) << more) + bits.Take(more) + 1;
    }

    /// The pixels around one, nearest first: what is repeated mostly stands there.
    static readonly (int X, int Y)[] Around =
    [
        .. from y in Enumerable.Range(0, 8)
           from x in Enumerable.Range(-7, 16)
           where y > 0 || x > 0
           orderby x * x + y * y, Math.Abs(x), -x
           select (x, y),
    ];

    static int Distance(int code, int width) =>
        code > Around.Length ? code - Around.Length : Math.Max(1, Around[code - 1].X + Around[code - 1].Y * width);

    static void Undo(Change change, int height, Span<uint> pixels)
    {
        var (step, bits, width, data) = change;
        var squares = Squares(width, bits);
        switch (step)
        {
            case Step.SubtractGreen:
                foreach (ref var pixel in pixels)
                {
                    var green = pixel >> 8 & 0xff;
                    pixel = pixel & 0xff00ff00 | (pixel & 0xff00ff) + (green << 16 | green) & 0xff00ff;
                }
                break;
            case Step.TurnColours:
                for (var at = 0; at < width * height; at++)
                    pixels[at] = Turn(pixels[at], data[(at / width >> bits) * squares + (at % width >> bits)]);
                break;
            case Step.Palette:
                // From the end: the packed pixels lie in the same place.
                var each = 8 >> bits;
                for (var y = height - 1; y >= 0; y--)
                    for (var x = width - 1; x >= 0; x--)
                    {
                        var number = pixels[y * squares + (x >> bits)] >> 8 + (x & (1 << bits) - 1) * each & (1u << each) - 1;
                        pixels[y * width + x] = number < data.Length ? data[number] : 0;
                    }
                break;
            case Step.Predict:
                pixels[0] = Add(pixels[0], Opaque);
                for (var x = 1; x < width; x++)
                    pixels[x] = Add(pixels[x], pixels[x - 1]);
                for (var y = 1; y < height; y++)
                {
                    var row = y * width;
                    pixels[row] = Add(pixels[row], pixels[row - width]);
                    for (var x = 1; x < width;)
                    {
                        var end = Math.Min(width, (x >> bits) + 1 << bits);
                        Predict(data[(y >> bits) * squares + (x >> bits)] >> 8 & 15, pixels, row + x, row + end, width);
                        x = end;
                    }
                }
                break;
        }
    }

    static uint Turn(uint pixel, uint by)
    {
        static int Share(uint of, uint colour) => (sbyte)of * (sbyte)colour >> 5;
        var green = pixel >> 8;
        var red = (pixel >> 16) + (uint)Share(by, green) & 0xff;
        var blue = pixel + (uint)(Share(by >> 8, green) + Share(by >> 16, red)) & 0xff;
        return pixel & 0xff00ff00 | red << 16 | blue;
    }

    /// Each pixel tells only how it differs from what its neighbours let expect, in one of fourteen ways.
    static void Predict(uint way, Span<uint> pixels, int from, int end, int width)
    {
        // Left, above it, above, and the next one there.
        ref var at = ref pixels[from];
        ref var up = ref pixels[from - width];
        var count = end - from;
        var left = pixels[from - 1];
        for (var i = 0; i < count; i++)
        {
            ref var pixel = ref Unsafe.Add(ref at, i);
            var above = Unsafe.Add(ref up, i);
            left = pixel = Add(pixel, way switch
            {
                1 => left,
                2 => above,
                3 => Unsafe.Add(ref up, i + 1),
                4 => Unsafe.Add(ref up, i - 1),
                5 => Middle(Middle(left, Unsafe.Add(ref up, i + 1)), above),
                6 => Middle(left, Unsafe.Add(ref up, i - 1)),
                7 => Middle(left, above),
                8 => Middle(Unsafe.Add(ref up, i - 1), above),
                9 => Middle(above, Unsafe.Add(ref up, i + 1)),
                10 => Middle(Middle(left, Unsafe.Add(ref up, i - 1)), Middle(above, Unsafe.Add(ref up, i + 1))),
                11 => Nearest(left, above, Unsafe.Add(ref up, i - 1)),
                12 => Narrow(Wide(left) + Wide(above) - Wide(Unsafe.Add(ref up, i - 1))),
                13 => BeyondMiddle(Middle(left, above), Unsafe.Add(ref up, i - 1)),
                _ => Opaque,
            });
        }
    }

    /// Four colours at once, each for itself.
    static uint Add(uint a, uint b) => (a & 0x7f7f7f7f) + (b & 0x7f7f7f7f) ^ (a ^ b) & 0x80808080;

    static uint Middle(uint a, uint b) => (a & b) + (((a ^ b) & 0xfefefefe) >> 1);

    static uint Nearest(uint left, uint above, uint between)
    {
        var (toAbove, toLeft) = (Vector128.Abs(Wide(left) - Wide(between)), Vector128.Abs(Wide(above) - Wide(between)));
        return Vector128.Sum(toLeft) < Vector128.Sum(toAbove) ? left : above;
    }

    static uint BeyondMiddle(uint middle, uint between)
    {
        var way = Wide(middle) - Wide(between);
        // Half of it, towards nothing.
        return Narrow(Wide(middle) + (way + Vector128.ShiftRightLogical(way, 15) >> 1));
    }

    static Vector128<short> Wide(uint pixel) => Vector128.WidenLower(Vector128.CreateScalar(pixel).AsByte()).AsInt16();

    static uint Narrow(Vector128<short> colours)
    {
        colours = Vector128.Min(Vector128.Max(colours, Vector128<short>.Zero), Vector128.Create((short)255));
        return Vector128.Narrow(colours.AsUInt16(), colours.AsUInt16()).AsUInt32().ToScalar();
    }

    /// The file as a row of bits, the lowest of each byte first.
    ref struct Bits(byte* next, byte* end)
    {
        /// So far beyond the end lies what is read with the last bits.
        public const int Ahead = sizeof(ulong);

        ulong waiting;
        int count;

        /// At least 56 are waiting then.
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        public void Fill()
        {
            if (next > end + Ahead)
                throw new InvalidDataException("The picture ends too early");
            waiting |= *(ulong*)next << count;
            next += 63 - count >> 3;
            count |= 56;
        }

        public int Take(int bits)
        {
            if (count < bits)
                Fill();
            var value = (int)(waiting & (1ul << bits) - 1);
            Skip(bits);
            return value;
        }

        public readonly uint Waiting => (uint)waiting;

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        public void Skip(int bits)
        {
            waiting >>= bits;
            count -= bits;
        }
    }

    /// Frequent values have short codes. A table tells for the next bits which value they begin with, and how long its code is;
    /// for longer codes, where the table for their other bits lies.
    static class PrefixCode
    {
        const int First = 8, Longest = 15, LengthBits = 4, LengthCodes = 19;

        static ReadOnlySpan<byte> Order => [17, 18, 0, 1, 2, 3, 4, 5, 16, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15];

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        public static int Next(ref Bits bits, uint[] table)
        {
            var entry = table[bits.Waiting & (1 << First) - 1];
            var length = (int)(entry & Longest);
            if (length > First)
            {
                entry = table[(entry >> LengthBits) + (bits.Waiting >> First & (1u << length - First) - 1)];
                length = (int)(entry & Longest);
            }
            bits.Skip(length);
            return (int)(entry >> LengthBits);
        }

        public static uint[] Read(ref Bits bits, int values)
        {
            var lengths = new byte[values];
            if (bits.Take(1) == 1)
            {
                // One value or two.
                var hasTwo = bits.Take(1) == 1;
                lengths[bits.Take(bits.Take(1) == 1 ? 8 : 1)] = 1;
                if (hasTwo)
                    lengths[bits.Take(8)] = 1;
                return Table(lengths);
            }
            var ofLengths = new byte[LengthCodes];
            var known = bits.Take(4) + 4;
            for (var i = 0; i < known; i++)
                ofLengths[Order[i]] = (byte)bits.Take(3);
            var table = Table(ofLengths);
            var left = bits.Take(1) == 1 ? 2 + bits.Take(2 + 2 * bits.Take(3)) : values;
            byte last = 8;
            for (var i = 0; i < values && left > 0; left--)
            {
                bits.Fill();
                var length = Next(ref bits, table);
                if (length <= Longest)
                {
                    lengths[i++] = (byte)length;
                    if (length > 0)
                        last = (byte)length;
                    continue;
                }
                var times = length switch { 16 => 3 + bits.Take(2), 17 => 3 + bits.Take(3), _ => 11 + bits.Take(7) };
                lengths.AsSpan(i, times).Fill(length == 16 ? last : (byte)0);
                i += times;
            }
            return Table(lengths);
        }

        static uint[] Table(byte[] lengths)
        {
            var used = lengths.Count(length => length > 0);
            if (used <= 1)
            {
                // Not a single bit is spent on it.
                var only = new uint[1 << First];
                only.AsSpan().Fill((uint)Math.Max(0, Array.FindIndex(lengths, length => length > 0)) << LengthBits);
                return only;
            }
            // Codes count upwards, the short ones first; the file has their highest bit first.
            Span<int> counts = stackalloc int[Longest + 1], next = stackalloc int[Longest + 1];
            foreach (var length in lengths)
                counts[length]++;
            var (code, room) = (0, 0);
            for (var length = 1; length <= Longest; length++)
            {
                next[length] = code;
                code = code + counts[length] << 1;
                room += counts[length] << Longest - length;
            }
            if (room != 1 << Longest)
                throw new InvalidDataException("The codes of the picture leave gaps");
            var codes = new int[lengths.Length];
            Span<byte> deepest = stackalloc byte[1 << First];
            deepest.Clear();
            for (var i = 0; i < lengths.Length; i++)
            {
                int length = lengths[i];
                if (length == 0)
                    continue;
                var forwards = next[length]++;
                for (var bit = 0; bit < length; bit++)
                    codes[i] |= (forwards >> bit & 1) << length - 1 - bit;
                ref var depth = ref deepest[codes[i] & (1 << First) - 1];
                depth = Math.Max(depth, (byte)length);
            }
            var size = 1 << First;
            Span<int> further = stackalloc int[1 << First];
            for (var i = 0; i < further.Length; i++)
                if (deepest[i] > First)
                {
                    further[i] = size;
                    size += 1 << deepest[i] - First;
                }
            var table = new uint[size];
            for (var i = 0; i < further.Length; i++)
                if (deepest[i] > First)
                    table[i] = (uint)further[i] << LengthBits | deepest[i];
            for (var i = 0; i < lengths.Length; i++)
            {
                int length = lengths[i];
                if (length == 0)
                    continue;
                var entry = (uint)i << LengthBits | (uint)length;
                if (length <= First)
                    for (var at = codes[i]; at < 1 << First; at += 1 << length)
                        table[at] = entry;
                else
                {
                    var start = codes[i] & (1 << First) - 1;
                    for (var at = codes[i] >> First; at < 1 << deepest[start] - First; at += 1 << length - First)
                        table[further[start] + at] = entry;
                }
            }
            return table;
        }
    }
}
