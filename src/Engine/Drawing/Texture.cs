using System.Buffers.Binary;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Engine.Drawing;

/// Pixels that can be drawn. A texture needs no window: its size is known at once, and its pixels go to the
/// graphics card when it is first drawn, or earlier with <see cref="IDrawDevice.Prepare"/>.
public class Texture : IDisposable
{
    /// One white pixel: plain areas of any colour.
    public static readonly Texture White = FromPixels("White", 1, 1, [255, 255, 255, 255]);

    static Texture()
    {
        White.Coverage = new Coverage(1, 1);
        White.Coverage.Row(0)[0] = Coverage.Colour;
    }

    static int made;

    byte[]? pixels;

    protected Texture(string name, int width, int height)
    {
        if (width <= 0 || height <= 0)
            throw new ArgumentException($"The texture \"{name}\" cannot be {width} x {height} pixels");
        (Name, Width, Height) = (name, width, height);
    }

    /// Of a PNG file. When there is none, or it is broken, a picture of its name stands in for it and the log tells why.
    public static Texture FromFile(string path)
    {
        try
        {
            var (width, height) = ReadSize(path);
            return new Texture(Path.GetFileNameWithoutExtension(path), width, height) { File = path };
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Log.Error($"The picture {path} cannot be loaded: {failure.Message}");
            return Placeholder.For(Path.GetFileNameWithoutExtension(path));
        }
    }

    /// Of a file whose size is known: an island has hundreds of them, and it takes a while to open each.
    public static Texture FromFile(string path, int width, int height) => new(Path.GetFileNameWithoutExtension(path), width, height) { File = path };

    /// Four bytes a pixel (red, green, blue, opacity), the top row first. They can be changed later.
    public static Texture FromPixels(string name, int width, int height, byte[]? rgba = null) => Writable(name, width, height, rgba, 4);

    /// One byte a pixel: masks, heights, and distance fields of letters.
    public static Texture Grey(string name, int width, int height, byte[]? grey = null) => Writable(name, width, height, grey, 1);

    static Texture Writable(string name, int width, int height, byte[]? data, int bytesPerPixel)
    {
        var texture = new Texture(name, width, height) { BytesPerPixel = bytesPerPixel };
        texture.pixels = data ?? new byte[width * height * bytesPerPixel];
        if (texture.pixels.Length != width * height * bytesPerPixel)
            throw new ArgumentException($"The texture \"{name}\" of {width} x {height} pixels got {texture.pixels.Length} bytes");
        return texture;
    }

    public string Name { get; }
    public int Width { get; }
    public int Height { get; }

    /// Between pixels colours blend, and smaller sizes have their own copies; off for pictures made of visible dots.
    public bool Smooth { get; init; } = true;

    /// Beyond its edge the picture begins again, instead of going on with its last pixel.
    public bool Repeats { get; set; }

    public bool IsAlive { get; private set; } = true;

    /// Of textures made from pixels: change them, then call <see cref="Changed"/>. None for pictures of files.
    public byte[]? Pixels => pixels;

    public int BytesPerPixel { get; private init; } = 4;

    /// The pixels in this part, counted from the top left, go to the graphics card again before the next drawing.
    public void Changed(int x, int y, int width, int height)
    {
        Version++;
        if (ChangedRows.End == 0)
            ChangedRows = (y, y + height);
        else
            ChangedRows = (Math.Min(ChangedRows.Start, y), Math.Max(ChangedRows.End, y + height));
    }

    public void Changed() => Changed(0, 0, Width, Height);

    /// Gives its place on the graphics card back at once. A texture that nobody holds any more does so by itself.
    public void Dispose()
    {
        if (!IsAlive)
            return;
        IsAlive = false;
        Owner?.Release(this);
        GC.SuppressFinalize(this);
    }

    ~Texture() => Owner?.Release(this);

    public override string ToString() => $"{Name} ({Width} x {Height})";

    // ---- For the device

    /// Drawables in the same place are put in this order, so that a batch holds as many as possible.
    internal readonly int Number = Interlocked.Increment(ref made);

    internal string? File { get; private init; }

    /// Known for pictures of files once they are unpacked, and for whatever else somebody sets it.
    public Coverage? Coverage { get; set; }

    internal (int Start, int End) ChangedRows { get; set; }

    /// Grows with every change of what it shows.
    internal int Version;

    /// The device that holds a copy, and what it knows it by.
    internal IDrawDevice? Owner;
    internal uint Handle;

    /// In milliseconds of the system's clock: when it was last part of a picture, drawn anew or not.
    internal long LastSeen;

    static (int, int) ReadSize(string path)
    {
        Span<byte> head = stackalloc byte[24];
        using var file = System.IO.File.OpenRead(path);
        if (file.ReadAtLeast(head, head.Length, throwOnEndOfStream: false) < head.Length || !head[1..4].SequenceEqual("PNG"u8))
            throw new InvalidDataException("it is no PNG picture");
        return (BinaryPrimitives.ReadInt32BigEndian(head[16..]), BinaryPrimitives.ReadInt32BigEndian(head[20..]));
    }
}

/// A texture that cameras draw into.
public sealed class RenderTexture(string name, int width, int height) : Texture(name, width, height)
{
    /// Its lowest row comes first: whatever is drawn into it meets the very pixels that it would meet in the window.
    internal bool IsLikeWindow { get; init; }

    /// What is new in it since the picture before, once cameras have rendered more than one that cover all of it.
    internal NewParts? News { get; set; }
}
