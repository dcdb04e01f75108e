using System.Runtime.InteropServices;
using Raylib_cs;

namespace Cloudlift.Engine.Desktop;

/// The decoded pixels of a file, on their way to the graphics card; and pictures written to files. Works on any thread.
public sealed unsafe class PictureFile : IDisposable
{
    void* pixels;

    public void* Pixels => pixels;

    /// One, or as many as <see cref="SmallerCopies"/> makes: they follow the picture.
    public int Copies { get; private init; }

    public Drawing.Coverage? Coverage { get; private set; }

    public static PictureFile Decode(string file, int width, int height, bool withSmallerCopies)
    {
        var size = withSmallerCopies ? SmallerCopies.Room(width, height) : width * height;
        var picture = new PictureFile
            { pixels = Raylib.MemAlloc((uint)size * sizeof(uint)), Copies = withSmallerCopies ? SmallerCopies.Count(width, height) : 1 };
        var all = new Span<uint>(picture.pixels, size);
        var own = all[..(width * height)];
        if (!PngPicture.TryRead(file, width, height, own))
            DecodeAnyKind(file, width, height, own);
        if (withSmallerCopies)
        {
            SmallerCopies.Make(all, width, height);
            picture.Coverage = SmallerCopies.CoverageOf(all, width, height);
        }
        return picture;
    }

    static void DecodeAnyKind(string file, int width, int height, Span<uint> pixels)
    {
        var image = Raylib.LoadImage(file);
        if (image.Data == null || image.Width != width || image.Height != height)
        {
            // The head of the file was whole when the texture was made, the rest is not.
            Diagnostics.Log.Error($"The picture {file} is damaged; restore it, or build it again with tools/ContentBuilder");
            Raylib.UnloadImage(image);
            image = Raylib.GenImageColor(width, height, new Color(255, 208, 64, 255));
        }
        Raylib.ImageFormat(ref image, PixelFormat.UncompressedR8G8B8A8);
        new ReadOnlySpan<uint>(image.Data, pixels.Length).CopyTo(pixels);
        Raylib.UnloadImage(image);
        Premultiply(MemoryMarshal.AsBytes(pixels));
    }

    public static void Write(string file, byte[] rgba, int width, int height)
    {
        fixed (byte* data = rgba)
            if (!Raylib.ExportImage(new Image { Data = data, Width = width, Height = height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8 }, file))
                throw new IOException($"The picture {file} cannot be written");
    }

    public static void Premultiply(Span<byte> rgba)
    {
        var pixels = MemoryMarshal.Cast<byte, uint>(rgba);
        for (var i = 0; i < pixels.Length; i++)
        {
            var pixel = pixels[i];
            var alpha = pixel >> 24;
            if (alpha == 255)
                continue;
            // Red and blue in one multiplication, green in another; both rounded like a division by 255.
            var redBlue = (pixel & 0xff00ff) * alpha + 0x800080;
            var green = (pixel & 0xff00) * alpha + 0x8000;
            redBlue = redBlue + (redBlue >> 8 & 0xff00ff) >> 8 & 0xff00ff;
            green = green + (green >> 8 & 0xff00) >> 8 & 0xff00;
            pixels[i] = redBlue | green | alpha << 24;
        }
    }

    public void Dispose()
    {
        Raylib.MemFree(pixels);
        pixels = null;
    }
}
