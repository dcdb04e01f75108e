using System.Buffers;
using System.Buffers.Binary;

namespace Cloudlift.Engine.Sound;

/// An Ogg Vorbis file cut into pieces that are such files themselves, for a decoder that takes whole ones only.
/// One after the other they sound like the file, to the last bit.
sealed class OggPieces
{
    /// A page begins with so many bytes. The sizes of its segments follow, and then the segments; a packet ends with one below 255.
    const int Head = 27;

    /// Where the head tells these.
    const int Flags = 5, Time = 6, Sum = 22, Segments = 26;

    /// In the file's first packet.
    const int Rate = 40;

    /// The end of a page. Time counts samples from the file's beginning, left and right together.
    readonly record struct Seam(int Time, int Page, int NextPage, int LastPacket);

    static readonly uint[] sums = [.. Enumerable.Range(0, 256).Select(value =>
    {
        var sum = (uint)value << 24;
        for (var bit = 0; bit < 8; bit++)
            sum = sum << 1 ^ (sum >> 31) * 0x04c11db7;
        return sum;
    })];

    const int LongestPage = Head + 255 + 255 * 255;

    /// Read again for each piece: music takes a megabyte.
    readonly string file;
    readonly List<Seam> seams = [];
    readonly ArrayBufferWriter<byte> piece = new();

    OggPieces(string file) => this.file = file;

    /// <param name="rate">samples a second that it must have</param>
    /// <param name="samples">that each piece has at least</param>
    /// <returns>null when the file is damaged, or something else</returns>
    public static OggPieces? Cut(string file, int rate, int samples)
    {
        var pieces = new OggPieces(file);
        using var content = File.OpenRead(file);
        return pieces.FindSeams(content, rate, samples) ? pieces : null;
    }

    public int Count => seams.Count - 1;

    /// The first sample of a piece; what would follow the last one begins at the file's end.
    public int Start(int piece) => seams[piece].Time;

    public int Longest => Enumerable.Range(0, Count).Max(piece => Start(piece + 1) - Start(piece));

    /// Good until the next one is asked for.
    public ReadOnlySpan<byte> this[int index]
    {
        get
        {
            var (from, to) = (seams[index], seams[index + 1]);
            using var content = File.OpenRead(file);
            piece.ResetWrittenCount();
            // What a decoder has to know first.
            Copy(content, 0, seams[0].NextPage);
            if (index > 0)
                WritePage(content, from.NextPage - from.LastPacket, from.LastPacket);
            Copy(content, from.NextPage, to.Page);
            Seal(Copy(content, to.Page, to.NextPage), to.Time - from.Time);
            return piece.WrittenSpan;
        }
    }

    bool FindSeams(FileStream content, int rate, int samples)
    {
        var buffer = new byte[LongestPage];
        for (int at = 0, next; at < content.Length; at = next)
        {
            if (content.ReadAtLeast(buffer.AsSpan(0, Head), Head, throwOnEndOfStream: false) < Head)
                return false;
            var sizes = buffer.AsSpan(Head, buffer[Segments]);
            var size = Head + sizes.Length;
            if (content.ReadAtLeast(sizes, sizes.Length, throwOnEndOfStream: false) < sizes.Length)
                return false;
            foreach (var segment in sizes)
                size += segment;
            var page = buffer.AsSpan(0, size);
            var rest = page[(Head + sizes.Length)..];
            if (content.ReadAtLeast(rest, rest.Length, throwOnEndOfStream: false) < rest.Length || SumOf(page) != BinaryPrimitives.ReadUInt32LittleEndian(page[Sum..]))
                return false;
            if (at == 0 && (size < Rate + 4 || BinaryPrimitives.ReadInt32LittleEndian(page[Rate..]) != rate))
                return false;

            next = at + size;
            var time = (int)BinaryPrimitives.ReadInt64LittleEndian(page[Time..]);
            var packet = LastPacket(sizes);
            if (time == 0)
                seams.Clear(); // Nothing is heard yet.
            else if (next == content.Length)
                seams.RemoveAll(seam => seam.Time >= time);
            else if (time - seams[^1].Time < samples || packet == 0 || IsBeforeShorter(page[size - packet]))
                continue;
            seams.Add(new(time, at, next, packet));
        }
        return seams.Count > 1;
    }

    /// 0 when it does not lie in this page as a whole.
    static int LastPacket(ReadOnlySpan<byte> sizes)
    {
        if (sizes is [] or [.., 255])
            return 0;
        var before = sizes[..^1].LastIndexOfAnyExcept((byte)255);
        return before < 0 ? 0 : sizes[^1] + 255 * (sizes.Length - 2 - before);
    }

    /// A long packet that a short one follows: decoders leave out too much after it when a file begins with it.
    static bool IsBeforeShorter(byte firstOfPacket) => (firstOfPacket & 0b1010) == 0b0010;

    Span<byte> Copy(FileStream content, int from, int to)
    {
        var part = NewPart(to - from);
        content.Position = from;
        content.ReadExactly(part);
        return part;
    }

    /// With a single packet. Each is heard together with the one before it, so this one is not.
    void WritePage(FileStream content, int packet, int size)
    {
        var sizes = size / 255 + 1;
        var page = NewPart(Head + sizes + size);
        content.Position = 0;
        content.ReadExactly(page[..Head]);
        page[Segments] = (byte)sizes;
        page.Slice(Head, sizes).Fill(255);
        page[Head + sizes - 1] = (byte)(size % 255);
        content.Position = packet;
        content.ReadExactly(page[(Head + sizes)..]);
        Seal(page, 0);
    }

    Span<byte> NewPart(int size)
    {
        var page = piece.GetSpan(size)[..size];
        piece.Advance(size);
        return page;
    }

    /// Neither the first page of a file nor marked as the last one.
    static void Seal(Span<byte> page, int time)
    {
        page[Flags] = 0;
        BinaryPrimitives.WriteInt64LittleEndian(page[Time..], time);
        BinaryPrimitives.WriteUInt32LittleEndian(page[Sum..], SumOf(page));
    }

    static uint SumOf(ReadOnlySpan<byte> page)
    {
        var sum = 0u;
        for (var i = 0; i < page.Length; i++)
            sum = sum << 8 ^ sums[(byte)(sum >> 24 ^ (i is >= Sum and < Sum + 4 ? 0 : page[i]))];
        return sum;
    }
}
