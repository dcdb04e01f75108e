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

    readonly byte[] file;
    readonly List<Seam> seams = [];
    readonly ArrayBufferWriter<byte> piece = new();

    OggPieces(byte[] file) => this.file = file;

    /// <param name="rate">samples a second that it must have</param>
    /// <param name="samples">that each piece has at least</param>
    /// <returns>null when the file is damaged, or something else</returns>
    public static OggPieces? Cut(byte[] file, int rate, int samples)
    {
        var pieces = new OggPieces(file);
        return pieces.FindSeams(samples) && BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(Rate)) == rate ? pieces : null;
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
            piece.ResetWrittenCount();
            // What a decoder has to know first.
            piece.Write(file.AsSpan(..seams[0].NextPage));
            if (index > 0)
                WritePage(file.AsSpan((from.NextPage - from.LastPacket)..from.NextPage));
            piece.Write(file.AsSpan(from.NextPage..to.Page));
            var last = NewPage(to.NextPage - to.Page);
            file.AsSpan(to.Page..to.NextPage).CopyTo(last);
            Seal(last, to.Time - from.Time);
            return piece.WrittenSpan;
        }
    }

    bool FindSeams(int samples)
    {
        for (int at = 0, next; at < file.Length; at = next)
        {
            if (file.Length - at < Head || file.Length - at - Head < file[at + Segments])
                return false;
            var sizes = file.AsSpan(at + Head, file[at + Segments]);
            next = at + Head + sizes.Length;
            foreach (var size in sizes)
                next += size;
            if (next > file.Length || SumOf(file.AsSpan(at..next)) != BinaryPrimitives.ReadUInt32LittleEndian(file.AsSpan(at + Sum)))
                return false;

            var time = (int)BinaryPrimitives.ReadInt64LittleEndian(file.AsSpan(at + Time));
            var packet = LastPacket(sizes);
            if (time == 0)
                seams.Clear(); // Nothing is heard yet.
            else if (next == file.Length)
                seams.RemoveAll(seam => seam.Time >= time);
            else if (time - seams[^1].Time < samples || packet == 0 || IsBeforeShorter(file[next - packet]))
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

    /// With a single packet. Each is heard together with the one before it, so this one is not.
    void WritePage(ReadOnlySpan<byte> packet)
    {
        var sizes = packet.Length / 255 + 1;
        var page = NewPage(Head + sizes + packet.Length);
        file.AsSpan(..Head).CopyTo(page);
        page[Segments] = (byte)sizes;
        page.Slice(Head, sizes).Fill(255);
        page[Head + sizes - 1] = (byte)(packet.Length % 255);
        packet.CopyTo(page[(Head + sizes)..]);
        Seal(page, 0);
    }

    Span<byte> NewPage(int size)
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
