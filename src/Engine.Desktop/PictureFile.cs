using Raylib_cs;

namespace Cloudlift.Engine.Desktop;

/// The decoded pixels of a file, on their way to the graphics card; and pictures written to files. Works on any thread.
public sealed unsafe class PictureFile : IDisposable
{
    Image image;

    public void* Pixels => image.Data;

    public static PictureFile Decode(string file, int width, int height)
    {
        var picture = new PictureFile { image = new() { Data = Raylib.MemAlloc((uint)(width * height * 4)), Width = width, Height = height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8 } };
        if (PngPicture.TryRead(File.ReadAllBytes(file), width, height, new Span<uint>(picture.Pixels, width * height)))
            return picture;
        picture.Dispose();
        return DecodeAnyKind(file, width, height);
    }

    static PictureFile DecodeAnyKind(string file, int width, int height)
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
        Premultiply(new Span<byte>(image.Data, width * height * 4));
        return new PictureFile { image = image };
    }

    public static void Write(string file, byte[] rgba, int width, int height)
    {
        fixed (byte* data = rgba)
            if (!Raylib.ExportImage(new Image { Data = data, Width = width, Height = height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8 }, file))
                throw new IOException($"The picture {file} cannot be written");
    }

    public static void Premultiply(Span<byte> rgba)
    {
        var pixels = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, uint>(rgba);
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
        Raylib.UnloadImage(image);
        image = default;
    }
}
