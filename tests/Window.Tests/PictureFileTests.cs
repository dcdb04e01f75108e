/*
 * Checks how PictureFile unpacks PNG files, makes smaller copies and notes where a picture is
 * empty or solid, and which copy FittingCopy picks for drawing. Most tests compose pixels, have
 * Write store them as a real PNG in a temporary file and look at what Decode returns. Write is an
 * encoder of its own that uses all five row filters in turn, so each picture it writes exercises
 * every one.
 */
using System.Buffers.Binary;
using System.IO.Compression;
using System.Numerics;
using Cloudlift.Engine.Desktop;
using Cloudlift.Engine.Drawing;

namespace Cloudlift.Window.Tests;

public sealed class PictureFileTests : IDisposable
{
    /// <summary>
    /// Both must stay below 256, as Write puts each into a single byte of the head. The uneven
    /// width makes the smaller copies round down.
    /// </summary>
    const int Width = 37, Height = 20;

    readonly string file = Path.GetTempFileName();

    public void Dispose() => File.Delete(file);

    /// Each row of a PNG can be stored in one of five ways.
    [Theory]
    [InlineData(3)]
    [InlineData(4)]
    public unsafe void Pictures_are_unpacked_however_their_rows_are_stored(int bytesPerPixel)
    {
        var bytes = new byte[Width * Height * bytesPerPixel];
        new Random(5).NextBytes(bytes);
        // Makes every second pixel solid and leaves the others with random alpha. Without an alpha
        // channel the condition is false from the start.
        for (var i = 3; bytesPerPixel == 4 && i < bytes.Length; i += 8)
            bytes[i] = 255;
        Write(bytes, bytesPerPixel);

        using var picture = PictureFile.Decode(file, Width, Height, withSmallerCopies: false);

        var expected = Enumerable.Range(0, Width * Height).SelectMany(pixel =>
        {
            // Decoded pixels have four bytes, with the colours already multiplied by alpha: 200 at
            // alpha 128 becomes 100. Three-byte pictures get alpha 255.
            var alpha = bytesPerPixel == 4 ? bytes[pixel * 4 + 3] : 255;
            return Enumerable.Range(0, 3).Select(colour => (byte)Math.Round(bytes[pixel * bytesPerPixel + colour] * alpha / 255.0)).Append((byte)alpha);
        }).ToArray();
        Assert.Equal(expected, new ReadOnlySpan<byte>(picture.Pixels, expected.Length).ToArray());
    }

    [Fact]
    public unsafe void Smaller_copies_keep_the_colour_and_its_place_down_to_one_pixel()
    {
        // White at the left, black at the right.
        Write([.. Enumerable.Range(0, Width * Height).SelectMany(pixel => Enumerable.Repeat((byte)(pixel % Width < Width / 2 ? 255 : 0), 3))], 3);

        using var picture = PictureFile.Decode(file, Width, Height, withSmallerCopies: true);

        Assert.Equal(6, picture.Copies); // 37 x 20, 18 x 10, 9 x 5, 4 x 2, 2 x 1, 1 x 1
        // The copies follow one another from large to small, so the last 12 bytes are the two
        // pixels of the 2 x 1 copy and the one of the 1 x 1.
        var small = new ReadOnlySpan<byte>(picture.Pixels, 4 * (Width * Height + 18 * 10 + 9 * 5 + 4 * 2 + 2 + 1))[^(4 * 3)..];
        Assert.InRange(small[0], 230, 255);
        Assert.InRange(small[4], 0, 25);
        // About half of 255, as 18 of the 37 columns are white.
        Assert.InRange(small[8], 115, 140);
        Assert.Equal((255, 255, 255), (small[3], small[7], small[11]));
    }

    /// One beyond the last would be black.
    [Theory]
    [InlineData(2, 0)]
    [InlineData(1, 0)]
    [InlineData(0.5f, 1)]
    [InlineData(0.2f, 2)]
    [InlineData(0.001f, 5)]
    [InlineData(1e-20f, 5)]
    public void A_picture_is_drawn_with_the_copy_that_fits_its_size_however_it_is_turned(float size, int copy)
    {
        var picture = Texture.FromPixels("Picture", Width, Height, new byte[Width * Height * 4]);
        foreach (var turn in new[] { 0, MathF.PI / 2, 4 })
        {
            // Scaled before it is turned, so the sides keep their lengths at any angle.
            Vertex Corner(int x, int y) => new(Vector2.Transform(new(x * Width, y * Height), Matrix3x2.CreateScale(size) * Matrix3x2.CreateRotation(turn)), new(x, y), Look.Plain);
            // At size 0.2 the picture is shrunk five times, between four and eight, so copy 2,
            // shrunk four times, is right. Copies count from 0, so 5 is the last of the six,
            // however tiny the size.
            Assert.Equal(copy, FittingCopy.Of(Corner(0, 0), Corner(1, 0), Corner(1, 1), picture));
        }
    }

    /// Nothing is painted where it is empty, and nothing below where it is solid.
    [Fact]
    public void Not_even_a_thread_is_missed_where_a_picture_seems_empty_or_solid()
    {
        for (var column = 0; column < Width; column++)
            foreach (byte thread in new byte[] { 0, 255 })
            {
                // One column of 0 among 255, or of 255 among 0, in all four bytes, so the colours
                // never exceed alpha.
                Write([.. Enumerable.Range(0, Width * Height).SelectMany(pixel => Enumerable.Repeat(pixel % Width == column ? thread : (byte)~thread, 4))], 4);
                using var picture = PictureFile.Decode(file, Width, Height, withSmallerCopies: true);
                var squares = picture.Coverage!;
                // Finds the square that the column falls into; as column is less than Width, the
                // result stays below Columns.
                Assert.Equal(Coverage.Colour | Coverage.Gaps, squares.Row(1)[column * squares.Columns / Width]);
            }
    }

    [Fact]
    public unsafe void A_picture_that_ends_too_early_shows_a_plain_colour()
    {
        Write(new byte[Width * Height * 4], 4);
        // The signature takes 8 bytes, the head chunk 25 and the start of the data chunk 8, which
        // leaves 19 bytes of packed pixels.
        File.WriteAllBytes(file, File.ReadAllBytes(file)[..60]);

        using var picture = PictureFile.Decode(file, Width, Height, withSmallerCopies: true);

        // The file's own pixels are all zero, so this solid colour can't come from them. In memory
        // its bytes are 255, 208, 64, 255: red, green, blue, alpha.
        Assert.Equal(0xff40d0ff, ((uint*)picture.Pixels)[Width * Height - 1]);
    }

    void Write(byte[] pixels, int bytesPerPixel)
    {
        var rows = new MemoryStream();
        // Must be closed before rows is read, since the end of the packed data is written only
        // then.
        using (var packed = new ZLibStream(rows, CompressionLevel.Fastest, leaveOpen: true))
            for (var y = 0; y < Height; y++)
            {
                // Each row starts with the number of its filter, here 0 to 4 in turn.
                packed.WriteByte((byte)(y % 5));
                for (var i = 0; i < Width * bytesPerPixel; i++)
                {
                    // Beyond the left and upper edge everything counts as 0, as the format
                    // demands. Neighbours are the true pixels, not the filtered bytes.
                    int At(int x, int row) => x < 0 || row < 0 ? 0 : pixels[row * Width * bytesPerPixel + x];
                    var (left, above, between) = (At(i - bytesPerPixel, y), At(i, y - 1), i < bytesPerPixel ? 0 : At(i - bytesPerPixel, y - 1));
                    var guess = left + above - between;
                    // The order decides a tie, and a decoder must decide alike: left 10, above 13
                    // and between 12 give the guess 11, one away from both left and between, and
                    // left is taken.
                    var nearest = new[] { left, above, between }.MinBy(one => Math.Abs(guess - one));
                    // The cast wraps around: 5 less 10 is stored as 251, and adding 10 again gives
                    // 5 in a byte.
                    packed.WriteByte((byte)(At(i, y) - (y % 5) switch { 0 => 0, 1 => left, 2 => above, 3 => (left + above) / 2, _ => nearest }));
                }
            }
        using var png = File.Create(file);
        // 0x89 stands apart because in a UTF-8 literal it would become two bytes.
        png.Write([0x89, .. "PNG\r\n\u001a\n"u8]);
        // Width and height with the highest byte first, 8 bits per channel, then colour type 6
        // with alpha or 2 without.
        byte[] head = [0, 0, 0, Width, 0, 0, 0, Height, 8, (byte)(bytesPerPixel == 4 ? 6 : 2), 0, 0, 0];
        var data = rows.ToArray();
        // In two pieces, as large pictures are.
        foreach (var (kind, content) in new[] { ("IHDR", head), ("IDAT", data[..50]), ("IDAT", data[50..]), ("IEND", []) })
        {
            var length = new byte[4];
            // The length counts the content alone, while the checksum also covers the four letters
            // of the kind.
            BinaryPrimitives.WriteInt32BigEndian(length, content.Length);
            byte[] chunk = [.. System.Text.Encoding.ASCII.GetBytes(kind), .. content];
            var check = new byte[4];
            BinaryPrimitives.WriteUInt32BigEndian(check, Check(chunk));
            png.Write([.. length, .. chunk, .. check]);
        }
    }

    static uint Check(byte[] chunk)
    {
        // The CRC-32 that PNG asks for, bit by bit from the lowest: it starts with all bits set
        // and is inverted at the end.
        var sum = uint.MaxValue;
        foreach (var value in chunk)
        {
            sum ^= value;
            for (var bit = 0; bit < 8; bit++)
                sum = (sum & 1) != 0 ? sum >> 1 ^ 0xedb88320 : sum >> 1;
        }
        return ~sum;
    }
}
