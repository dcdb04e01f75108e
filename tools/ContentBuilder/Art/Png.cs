using SkiaSharp;

namespace Cloudlift.ContentBuilder.Art;

static class Png
{
    public static void Save(string file, SKBitmap bitmap)
    {
        using var pixels = bitmap.PeekPixels();
        using var data = pixels.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.AllFilters, 9))
            ?? throw new ContentException($"{file}: the picture cannot be written as PNG.");
        using var stream = File.Create(file);
        data.SaveTo(stream);
    }
}
