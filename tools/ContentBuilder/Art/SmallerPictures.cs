using SkiaSharp;

namespace Cloudlift.ContentBuilder.Art;

/// The pictures of a game to hand out: not a pixel is lost, a quarter of their size is.
static class SmallerPictures
{
    /// Those that are there and no older than their PNG stay.
    public static void Make(string content, string[] rest)
    {
        if (rest.Length < 2)
            throw new ContentException("Please name a folder for the smaller pictures, and the pictures.");
        Parallel.ForEach(rest[1..], name =>
        {
            var picture = Path.Combine(content, name);
            var smaller = Path.Combine(rest[0], Path.ChangeExtension(name, ".webp"));
            if (File.Exists(smaller) && File.GetLastWriteTimeUtc(smaller) >= File.GetLastWriteTimeUtc(picture))
                return;
            using var bitmap = Png.Read(picture);
            using var pixels = bitmap.PeekPixels();
            using var data = pixels.Encode(new SKWebpEncoderOptions(SKWebpEncoderCompression.Lossless, 75))
                ?? throw new ContentException($"{picture} cannot be written as WebP.");
            Directory.CreateDirectory(Path.GetDirectoryName(smaller)!);
            using (var stream = File.Create(smaller + ".new"))
                data.SaveTo(stream);
            File.Move(smaller + ".new", smaller, overwrite: true);
        });
    }
}
