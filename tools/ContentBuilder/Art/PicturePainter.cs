/*
 * Turns a picture's layers into a bitmap. Paint draws them several times too large, adds the
 * shadow, shrinks the result and, for rendered shadows, cleans up the edges and faint pixels.
 * Layers goes through the layers from back to front and Draw places each one; a layer that shows
 * another picture leads from Draw back into Layers. Lists are read once and kept, so a picture is
 * the same object however it is reached, and the check for pictures that use themselves depends on
 * that.
 */
using System.Text.RegularExpressions;
using SkiaSharp;

namespace Cloudlift.ContentBuilder.Art;

/// Draws one picture of a list from its layers.
public sealed class PicturePainter(string art, Drawings drawings)
{
    readonly Dictionary<string, PictureList> lists = [];

    public PictureList List(string name)
    {
        if (!lists.TryGetValue(name, out var list))
        {
            var file = Path.Combine(art, "lists", name + ".jsonc");
            if (!File.Exists(file))
                throw new ContentException($"No picture list \"{name}\": {file} is not there.");
            lists[name] = list = PictureList.Read(file);
        }
        return list;
    }

    /// <param name="width">when it shall have another size than its list says</param>
    public SKBitmap Paint(PictureList list, string name, int? width = null)
    {
        // The caller owns the bitmap that comes back. The list should come from List of this
        // painter, so that references back to it by name meet the same objects.
        var picture = list.Pictures[name];
        var size = picture.Size ?? list.Size;
        // The height follows the width: a 160 x 80 picture asked for at 320 gets 2 and becomes 320
        // x 160.
        var larger = (float)(width ?? size[0]) / size[0];
        var pixels = new SKImageInfo((int)(size[0] * larger), (int)(size[1] * larger), SKColorType.Rgba8888, SKAlphaType.Premul);

        // Some filters of the drawings leave hard edges; drawing large and shrinking smooths them.
        var fine = Math.Max(pixels.Width, pixels.Height) > 1000 ? 2 : 4;
        using var surface = SKSurface.Create(pixels.WithSize(pixels.Width * fine, pixels.Height * fine));
        // From here on coordinates are pixels as the list counts them, whatever the real size.
        surface.Canvas.Scale(fine * larger);
        var shadow = picture.Shadow ?? list.Shadow;
        using var paint = new SKPaint();
        if (shadow is { Strength: > 0 })
            paint.ImageFilter = SKImageFilter.CreateDropShadow(0, shadow.Down, shadow.Blur, shadow.Blur,
                new SKColor(10, 20, 50, (byte)(shadow.Strength * 255)));
        // The shadow's filter works on this layer as a whole when it is restored, so it falls
        // once, below the joined outline, and not from each layer onto the one beneath. Pictures
        // used within others pass through Layers only and so bring no shadow.
        surface.Canvas.SaveLayer(paint);
        Layers(surface.Canvas, list, name, []);
        surface.Canvas.Restore();
        var fades = list.Fades is { } names && Regex.IsMatch(name, names);
        // Restore ended only the layer; the scale still holds, so Fade counts in the list's pixels
        // too.
        if (fades)
            Fade(surface.Canvas, size[0], size[1]);

        using var small = SKSurface.Create(pixels);
        using var large = surface.Snapshot();
        // Shrinking by 2 or 4 meets a mipmap level of exactly the target size, so all the fine
        // pixels are averaged in.
        small.Canvas.DrawImage(large, SKRect.Create(pixels.Width, pixels.Height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Nearest));

        // Without premultiplication the faint pixels of the edge keep their colour in the file.
        var bitmap = new SKBitmap(pixels.WithAlphaType(SKAlphaType.Unpremul));
        using var image = small.Snapshot();
        image.ReadPixels(bitmap.Info, bitmap.GetPixels(), bitmap.RowBytes, 0, 0);
        if (fades)
            TakeGrain(bitmap.GetPixelSpan());
        return bitmap;
    }

    /// Renders of shadows are grainy where there is next to none: nobody sees it, but all of it would be painted.
    static void TakeGrain(Span<byte> pixels)
    {
        // Alpha below 8 becomes 0, and 8 to 31 is stretched to start from 0: 20 gives 12 * 32 / 24
        // = 16, 31 gives 30. From 32 on nothing changes, so no step shows. Colours stay right only
        // because alpha isn't multiplied into them.
        const int Grain = 8, Shade = 32;
        for (var i = 3; i < pixels.Length; i += 4)
            if (pixels[i] < Shade)
                pixels[i] = (byte)(Math.Max(pixels[i] - Grain, 0) * Shade / (Shade - Grain));
    }

    /// <summary>
    /// Each of the four gradients runs from clear at one edge to full 14 pixels inside, and DstIn
    /// multiplies the alpha already there by it. Corners are faded twice: 7 pixels from two edges
    /// leaves 0.5 * 0.5 = 0.25.
    /// </summary>
    static void Fade(SKCanvas canvas, int width, int height)
    {
        const int Over = 14;
        foreach (var (from, to) in new[] { (new SKPoint(0, 0), new SKPoint(Over, 0)), (new(width, 0), new(width - Over, 0)), (new(0, 0), new(0, Over)), (new(0, height), new(0, height - Over)) })
        {
            using var edge = SKShader.CreateLinearGradient(from, to, [SKColors.Transparent, SKColors.White], SKShaderTileMode.Clamp);
            using var paint = new SKPaint { Shader = edge, BlendMode = SKBlendMode.DstIn };
            canvas.DrawRect(0, 0, width, height, paint);
        }
    }

    /// <summary>
    /// The set within holds the pictures being drawn at this moment, from the outermost to this
    /// one. Meeting one of them again would never end, so it throws.
    /// </summary>
    void Layers(SKCanvas canvas, PictureList list, string name, HashSet<Picture> within)
    {
        var picture = list.Pictures[name];
        if (!within.Add(picture))
            throw new ContentException($"The picture \"{name}\" uses itself.");
        var size = picture.Size ?? list.Size;
        foreach (var layer in picture.Draw)
        {
            try
            {
                Draw(canvas, list, layer, size, within);
            }
            catch (ContentException error)
            {
                // Each level adds its name, so the message shows the way from the outer picture to
                // the faulty layer.
                throw new ContentException($"Picture \"{name}\": {error.Message}", error);
            }
        }
        // Taken out again, so that a picture may be used several times side by side, just not
        // within itself.
        within.Remove(picture);
    }

    void Draw(SKCanvas canvas, PictureList list, Layer layer, int[] size, HashSet<Picture> within)
    {
        var place = layer.In is [var x, var y, var width, var height]
            ? SKRect.Create(x, y, width, height)
            : SKRect.Create(size[0], size[1]);

        using var paint = new SKPaint();
        paint.Color = SKColors.White.WithAlpha((byte)(Math.Clamp(layer.Opacity, 0, 1) * 255));
        // SrcATop keeps what is drawn to where this picture already has something. A picture
        // within another starts on an empty layer, so its "inside" sees only its own earlier
        // layers.
        paint.BlendMode = layer.Inside ? SKBlendMode.SrcATop : SKBlendMode.SrcOver;
        if (layer is { Rim: { } rim, Text: null })
            paint.ImageFilter = Outline(rim);

        // Opacity, blending and rim take effect on the finished layer at Restore, which also
        // undoes the moves and the clip below.
        canvas.SaveLayer(paint);
        // Turning and mirroring happen about the middle of the place; afterwards 0, 0 is its left
        // top corner. The drawing is in effect mirrored first and turned then.
        canvas.Translate(place.MidX, place.MidY);
        canvas.RotateDegrees(layer.Turn);
        if (layer.Mirror)
            canvas.Scale(-1, 1);
        canvas.Translate(-place.Width / 2, -place.Height / 2);
        var (left, top, right, bottom) = layer.Cut is [var l, var t, var r, var b] ? (l, t, r, b) : (0, 0, 0, 0);
        // Cuts follow the drawing's own sides, so a left cut shows on the right when mirrored.
        // What remains isn't stretched: a right cut of 0.5 on 160 pixels shows 0 to 80. Text isn't
        // clipped.
        if (layer.Text == null)
            canvas.ClipRect(new SKRect(left * place.Width, top * place.Height, (1 - right) * place.Width, (1 - bottom) * place.Height));
        if (layer.Text != null)
            Write(canvas, layer, place.Width, place.Height);
        else if (layer.Picture != null)
        {
            var slash = layer.Picture.IndexOf('/');
            // Without a slash the index is -1, so the name starts at 0 and the list stays the
            // same. "board/Box_3" looks for Box_3 in the list board.
            var (from, name) = (slash < 0 ? list : List(layer.Picture[..slash]), layer.Picture[(slash + 1)..]);
            if (!from.Pictures.TryGetValue(name, out var picture))
                throw new ContentException($"there is no picture \"{layer.Picture}\" to draw it with.");
            var inner = picture.Size ?? from.Size;
            canvas.Scale(place.Width / inner[0], place.Height / inner[1]);
            // Passes on the other picture's list, so its size, placeholder values and references
            // come from there.
            Layers(canvas, from, name, within);
        }
        else if (layer.Image != null)
        {
            var file = Path.Combine(art, "renders", layer.Image + ".webp");
            using var image = SKImage.FromEncodedData(file) ?? throw new ContentException($"there is no picture {file}.");
            canvas.DrawImage(image, SKRect.Create(place.Width, place.Height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        }
        else if (layer.Svg == null)
            throw new ContentException("a layer needs \"svg\", \"picture\", \"image\" or \"text\".");
        else
        {
            var drawing = drawings.Get(layer, list.With);
            // Width and height are scaled separately, so a place of other proportions stretches
            // the drawing.
            canvas.Scale(place.Width / drawing.CullRect.Width, place.Height / drawing.CullRect.Height);
            canvas.DrawPicture(drawing);
        }
        canvas.Restore();
    }

    void Write(SKCanvas canvas, Layer layer, float width, float height)
    {
        using var face = SKTypeface.FromFile(Path.Combine(art, "..", "fonts", "Nunito-Black.ttf"));
        using var font = new SKFont(face, 100) { Edging = SKFontEdging.Antialias };
        using var ink = new SKPaint { Color = SKColor.Parse(layer.Colour), IsAntialias = true };
        // Measured at size 100, then scaled until the narrower way fits: bounds of 200 x 80 in 100
        // x 100 give 0.5. The letters are centred by these bounds, not by their baseline.
        font.MeasureText(layer.Text!, out var bounds);
        var scale = Math.Min(width / bounds.Width, height / bounds.Height);
        canvas.Translate(width / 2, height / 2);
        canvas.Scale(scale);
        if (layer.Rim is { } rim)
        {
            // A stroke lies half inside the letters, where the ink covers it, hence twice the
            // width; dividing by scale undoes the canvas's own. A rim of 3 at scale 0.5 is stroked
            // 12 wide, which shows as 3 pixels outside, beyond the fitted size.
            using var edge = new SKPaint { Color = SKColor.Parse(rim.Colour), IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 2 * rim.Width / scale, StrokeJoin = SKStrokeJoin.Round };
            canvas.DrawText(layer.Text!, -bounds.MidX, -bounds.MidY, SKTextAlign.Left, font, edge);
        }
        canvas.DrawText(layer.Text!, -bounds.MidX, -bounds.MidY, SKTextAlign.Left, font, ink);
    }

    /// <summary>
    /// Widens the layer's shape by the rim, softens it slightly and fills it with the rim's colour.
    /// The null in the merge stands for the layer itself, which comes last and so lies on top.
    /// </summary>
    static SKImageFilter Outline(Rim rim)
    {
        var grown = SKImageFilter.CreateDilate(rim.Width, rim.Width);
        var coloured = SKImageFilter.CreateColorFilter(
            SKColorFilter.CreateBlendMode(SKColor.Parse(rim.Colour), SKBlendMode.SrcIn),
            SKImageFilter.CreateBlur(0.6f, 0.6f, grown));
        return SKImageFilter.CreateMerge(coloured, null);
    }
}
