using Cloudlift.Engine.Drawing;

namespace Cloudlift.Engine.Desktop;

/// A picture in half its size, a quarter, and so on down to one pixel: what is drawn small takes the copy that fits.
/// Graphics drivers can make them too, but keep the game waiting meanwhile.
static class SmallerCopies
{
    const uint RedBlue = 0x00ff00ff;

    public static int Count(int width, int height) => 1 + int.Log2(Math.Max(width, height));

    /// How many pixels the picture and all its copies have.
    public static int Room(int width, int height)
    {
        var room = 0;
        for (var left = Count(width, height); left > 0; left--, (width, height) = Half(width, height))
            room += width * height;
        return room;
    }

    /// The picture stands at the beginning; each copy follows the one it is made from.
    public static void Make(Span<uint> pixels, int width, int height)
    {
        for (var left = Count(width, height); left > 1; left--)
        {
            var (w, h) = Half(width, height);
            var from = pixels[..(width * height)];
            pixels = pixels[from.Length..];
            if (w * 2 == width && h * 2 == height)
                Halve(from, width, pixels[..(w * h)], w);
            else
                Shrink(from, width, height, pixels[..(w * h)], w, h);
            (width, height) = (w, h);
        }
    }

    /// In squares of eight pixels or a little more. They are read from the smallest copy in which each pixel stands for all below it:
    /// an odd size has leftovers.
    public static Coverage CoverageOf(ReadOnlySpan<uint> pixels, int width, int height)
    {
        var coverage = new Coverage(Math.Max(1, width / 8), Math.Max(1, height / 8));
        for (var i = 0; i < 3 && width % 2 == 0 && height % 2 == 0; i++, (width, height) = Half(width, height))
            pixels = pixels[(width * height)..];
        for (var i = 0; i < width * height; i++)
        {
            var has = (pixels[i] >> 24) switch { 255 => Coverage.Colour, 0 => Coverage.Gaps, _ => (byte)(Coverage.Colour | Coverage.Gaps) };
            var (x, y) = (i % width, i / width);
            for (var row = y * coverage.Rows / height; row * height < (y + 1) * coverage.Rows; row++)
                for (var column = x * coverage.Columns / width; column * width < (x + 1) * coverage.Columns; column++)
                    coverage.Row(row)[column] |= has;
        }
        return coverage;
    }

    static (int, int) Half(int width, int height) => (Math.Max(1, width / 2), Math.Max(1, height / 2));

    static void Halve(ReadOnlySpan<uint> from, int width, Span<uint> to, int w)
    {
        for (var y = 0; y < to.Length / w; y++)
        {
            var upper = from.Slice(2 * y * width, width);
            var lower = from.Slice((2 * y + 1) * width, width);
            var line = to.Slice(y * w, w);
            for (var x = 0; x < line.Length; x++)
            {
                var (a, b, c, d) = (upper[2 * x], upper[2 * x + 1], lower[2 * x], lower[2 * x + 1]);
                var redBlue = (a & RedBlue) + (b & RedBlue) + (c & RedBlue) + (d & RedBlue) + 0x20002;
                var greenAlpha = (a >> 8 & RedBlue) + (b >> 8 & RedBlue) + (c >> 8 & RedBlue) + (d >> 8 & RedBlue) + 0x20002;
                line[x] = redBlue >> 2 & RedBlue | (greenAlpha >> 2 & RedBlue) << 8;
            }
        }
    }

    /// An odd size has no pairs: each pixel mixes what lies around its own middle.
    static void Shrink(ReadOnlySpan<uint> from, int width, int height, Span<uint> to, int w, int h)
    {
        for (var y = 0; y < h; y++)
        {
            var (top, low, down) = Around(y, h, height);
            for (var x = 0; x < w; x++)
            {
                var (left, right, across) = Around(x, w, width);
                to[y * w + x] = Mix(
                    Mix(from[top * width + left], from[top * width + right], across),
                    Mix(from[low * width + left], from[low * width + right], across), down);
            }
        }
    }

    static (int Before, int After, uint Share) Around(int at, int size, int fullSize)
    {
        var middle = (at + 0.5f) * fullSize / size - 0.5f;
        var before = Math.Max(0, (int)middle);
        return (before, Math.Min(before + 1, fullSize - 1), (uint)((middle - before) * 256 + 0.5f));
    }

    static uint Mix(uint a, uint b, uint share)
    {
        var redBlue = (a & RedBlue) * (256 - share) + (b & RedBlue) * share + 0x800080;
        var greenAlpha = (a >> 8 & RedBlue) * (256 - share) + (b >> 8 & RedBlue) * share + 0x800080;
        return redBlue >> 8 & RedBlue | greenAlpha & ~RedBlue;
    }
}
