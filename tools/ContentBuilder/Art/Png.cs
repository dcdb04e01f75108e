/*
 * Reads picture files into RGBA bitmaps, which the caller must dispose, and packs bitmaps as PNG,
 * throwing ContentException where the codec gives up.
 */
using SkiaSharp;

namespace Cloudlift.ContentBuilder.Art;

public static class Png
{
    /// As it is stored, and without a colour space: none is written then either.
    public static SKBitmap Read(string file)
    {
        using var codec = SKCodec.Create(file) ?? throw new ContentException($"{file} is no picture.");
        // Colour stays unmultiplied by alpha: rounding would otherwise change the colours of faint
        // pixels.
        var bitmap = new SKBitmap(new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        return codec.GetPixels(bitmap.Info, bitmap.GetPixels()) == SKCodecResult.Success ? bitmap : throw new ContentException($"{file} is damaged.");
    }

    public static void Save(string file, SKBitmap bitmap) => File.WriteAllBytes(file, Pack(bitmap));

    public static byte[] Pack(SKBitmap bitmap)
    {
        using var pixels = bitmap.PeekPixels();
        // Tries all row filters at zlib's highest level, 9: slow, but small.
        using var data = pixels.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.AllFilters, 9))
            ?? throw new ContentException("A picture cannot be packed as PNG.");
        return data.ToArray();
    }
}
