using SkiaSharp;

namespace Cloudlift.ContentBuilder.Art;

/// Draws one picture of a list from its layers.
public sealed class PicturePainter(PictureList list, Drawings drawings)
{
    public SKBitmap Paint(string name)
    {
        var picture = list.Pictures[name];
        var size = picture.Size ?? list.Size;

        // Some filters of the drawings leave hard edges; drawing large and shrinking smooths them.
        var fine = Math.Max(size[0], size[1]) > 1000 ? 2 : 4;
        using var surface = SKSurface.Create(new SKImageInfo(size[0] * fine, size[1] * fine, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Scale(fine);
        var shadow = picture.Shadow ?? list.Shadow;
        using var paint = new SKPaint();
        if (shadow is { Strength: > 0 })
            paint.ImageFilter = SKImageFilter.CreateDropShadow(0, shadow.Down, shadow.Blur, shadow.Blur,
                new SKColor(10, 20, 50, (byte)(shadow.Strength * 255)));
        surface.Canvas.SaveLayer(paint);
        Layers(surface.Canvas, name, []);
        surface.Canvas.Restore();

        using var small = SKSurface.Create(new SKImageInfo(size[0], size[1], SKColorType.Rgba8888, SKAlphaType.Premul));
        using var large = surface.Snapshot();
        small.Canvas.DrawImage(large, SKRect.Create(size[0], size[1]), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Nearest));

        // Without premultiplication the faint pixels of the edge keep their colour in the file.
        var bitmap = new SKBitmap(new SKImageInfo(size[0], size[1], SKColorType.Rgba8888, SKAlphaType.Unpremul));
        using var image = small.Snapshot();
        image.ReadPixels(bitmap.Info, bitmap.GetPixels(), bitmap.RowBytes, 0, 0);
        return bitmap;
    }

    void Layers(SKCanvas canvas, string name, HashSet<string> within)
    {
        if (!list.Pictures.TryGetValue(name, out var picture))
            throw new ContentException($"A picture uses \"{name}\", which its list does not have.");
        if (!within.Add(name))
            throw new ContentException($"The picture \"{name}\" uses itself.");
        var size = picture.Size ?? list.Size;
        foreach (var layer in picture.Draw)
        {
            try
            {
                Draw(canvas, layer, size, within);
            }
            catch (ContentException error)
            {
                throw new ContentException($"Picture \"{name}\": {error.Message}", error);
            }
        }
        within.Remove(name);
    }

    void Draw(SKCanvas canvas, Layer layer, int[] size, HashSet<string> within)
    {
        var place = layer.In is [var x, var y, var width, var height]
            ? SKRect.Create(x, y, width, height)
            : SKRect.Create(size[0], size[1]);

        using var paint = new SKPaint();
        paint.Color = SKColors.White.WithAlpha((byte)(Math.Clamp(layer.Opacity, 0, 1) * 255));
        paint.BlendMode = layer.Inside ? SKBlendMode.SrcATop : SKBlendMode.SrcOver;
        if (layer.Rim is { } rim)
            paint.ImageFilter = Outline(rim);

        canvas.SaveLayer(paint);
        canvas.Translate(place.MidX, place.MidY);
        canvas.RotateDegrees(layer.Turn);
        if (layer.Mirror)
            canvas.Scale(-1, 1);
        canvas.Translate(-place.Width / 2, -place.Height / 2);
        if (layer.Cut is [var left, var top, var right, var bottom])
            canvas.ClipRect(new SKRect(left * place.Width, top * place.Height, (1 - right) * place.Width, (1 - bottom) * place.Height));
        if (layer.Picture != null)
        {
            var inner = list.Pictures.GetValueOrDefault(layer.Picture)?.Size ?? list.Size;
            canvas.Scale(place.Width / inner[0], place.Height / inner[1]);
            Layers(canvas, layer.Picture, within);
        }
        else
        {
            var drawing = drawings.Get(layer, list.With);
            canvas.Scale(place.Width / drawing.CullRect.Width, place.Height / drawing.CullRect.Height);
            canvas.DrawPicture(drawing);
        }
        canvas.Restore();
    }

    static SKImageFilter Outline(Rim rim)
    {
        var grown = SKImageFilter.CreateDilate(rim.Width, rim.Width);
        var coloured = SKImageFilter.CreateColorFilter(
            SKColorFilter.CreateBlendMode(SKColor.Parse(rim.Colour), SKBlendMode.SrcIn),
            SKImageFilter.CreateBlur(0.6f, 0.6f, grown));
        return SKImageFilter.CreateMerge(coloured, null);
    }
}
