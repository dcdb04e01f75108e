using System.Numerics;
using System.Runtime.InteropServices;
using Cloudlift.Engine.Drawing;
using Raylib_cs;

namespace Cloudlift.Engine.Desktop;

/// Which of a picture's smaller copies is drawn. A driver that draws on the processor looks for it at each pixel, which takes a sixth
/// of a frame, although it is the same all over a flat picture. So it is found here, once for each triangle.
public static unsafe partial class FittingCopy
{
    /// In copies: a little sharper than the reduced ones would make it.
    public const float Sharper = 0.4f;

    const int Picture = 0xDE1, LargestCopy = 0x813C, Color = 0x1908, ColorOfBytes = 0x8058, Bytes = 0x1401;

    /// Counted from the picture itself.
    public static int Of(in Vertex a, in Vertex b, in Vertex c, Texture picture)
    {
        var (right, up) = (b.Place - a.Place, c.Place - a.Place);
        var area = right.X * up.Y - right.Y * up.X;
        if (area == 0)
            return 0;
        var size = new Vector2(picture.Width, picture.Height);
        // How many of its pixels pass from one pixel of the target to the next, in either direction.
        var (across, along) = ((b.Picture - a.Picture) * size, (c.Picture - a.Picture) * size);
        var most = Math.Max((across * up.Y - along * right.Y).LengthSquared(), (along * right.X - across * up.X).LengthSquared()) / (area * area);
        return (int)Math.Clamp(MathF.Round(MathF.Log2(most) / 2 - Sharper), 0, SmallerCopies.Count(picture.Width, picture.Height) - 1);
    }

    /// A new texture of a picture and its copies, which follow it. The driver is told that there won't be others:
    /// otherwise it makes a texture more for each copy that is used, 10 MB of them.
    public static uint Load(uint* pixels, int width, int height, int copies)
    {
        uint texture;
        Generate(1, &texture);
        Bind(Picture, texture);
        // Not every library has it by name.
        var reserve = (delegate* unmanaged[Cdecl]<int, int, int, int, int, void>)ScreenCopy.AddressOf("glTexStorage2D");
        reserve(Picture, copies, ColorOfBytes, width, height);
        for (var copy = 0; copy < copies; copy++, pixels += width * height, (width, height) = (Math.Max(1, width / 2), Math.Max(1, height / 2)))
            Fill(Picture, copy, 0, 0, width, height, Color, Bytes, pixels);
        Bind(Picture, 0);
        return texture;
    }

    /// Of the texture in use.
    public static void Use(int copy)
    {
        Set(Picture, LargestCopy, copy);
        Set(Picture, Rlgl.TEXTURE_MIN_FILTER, Rlgl.TEXTURE_FILTER_LINEAR);
    }

    /// The driver looks for it again, as other shaders than those of plain pictures need it.
    public static void UseAll()
    {
        Set(Picture, LargestCopy, 0);
        // Mixing two copies costs the processor a fifth of a frame, and nobody sees it.
        Set(Picture, Rlgl.TEXTURE_MIN_FILTER, Rlgl.TEXTURE_FILTER_LINEAR_MIP_NEAREST);
    }

    [LibraryImport("libGL.so.1", EntryPoint = "glTexParameteri")]
    private static partial void Set(int kind, int what, int value);

    [LibraryImport("libGL.so.1", EntryPoint = "glGenTextures")]
    private static partial void Generate(int count, uint* textures);

    [LibraryImport("libGL.so.1", EntryPoint = "glBindTexture")]
    private static partial void Bind(int kind, uint texture);

    [LibraryImport("libGL.so.1", EntryPoint = "glTexSubImage2D")]
    private static partial void Fill(int kind, int copy, int x, int y, int width, int height, int channels, int type, void* pixels);
}
