/*
 * Draws the pictures of a built atlas into a grid and saves that as one PNG. It reads the JSON
 * that Atlas writes, finds the image each picture lies in, and copies its rectangle, shrunk where
 * needed, into a cell with the name beneath. The arguments are the atlas, the file to write and,
 * if wanted, a part of the names to show.
 */
using System.Text.Json;
using SkiaSharp;

namespace Cloudlift.ContentBuilder.Art;

/// An atlas laid out for the eye: every picture with its name, on a light and a dark ground.
public static class LookSheet
{
    const int Cell = 168, Columns = 10, Line = 18;

    public static void Save(string content, string[] arguments)
    {
        if (arguments.Length < 2)
            throw new ContentException("look needs the name of an atlas and the file to write: look board /tmp/board.png");
        var path = Path.Combine(content, "art", arguments[0]);
        if (!File.Exists(path + ".json"))
            throw new ContentException($"No atlas {path}.json: build it first with \"art {arguments[0]}\".");
        // Stays open to the end of the method, because the elements in pictures read from it.
        using var json = JsonDocument.Parse(File.ReadAllText(path + ".json"));
        var images = new Dictionary<string, SKImage>();
        var pictures = json.RootElement.GetProperty("pictures").EnumerateObject()
            .Where(picture => arguments.Length < 3 || picture.Name.Contains(arguments[2], StringComparison.OrdinalIgnoreCase)).ToArray();
        if (pictures.Length == 0)
            throw new ContentException($"No picture of {arguments[0]} has \"{arguments[2]}\" in its name.");

        // Rounded up, so that a last row that isn't full counts: 23 pictures take 3 rows.
        var rows = (pictures.Length + Columns - 1) / Columns;
        using var result = new SKBitmap(Columns * Cell, rows * (Cell + Line));
        using var canvas = new SKCanvas(result);
        canvas.Clear(new SKColor(0x45, 0x68, 0x92));
        using var font = new SKFont(SKTypeface.FromFile(Path.Combine(content, "fonts", "Nunito-Bold.ttf")) ?? SKTypeface.Default, 13);
        using var ink = new SKPaint { Color = SKColors.White, IsAntialias = true };
        using var ground = new SKPaint { Color = new SKColor(0x8f, 0xcb, 0x62) };
        for (var i = 0; i < pictures.Length; i++)
        {
            var (x, y) = (i % Columns * Cell, i / Columns * (Cell + Line));
            // The ground changes from row to row: even rows keep the colour of Clear, odd ones are
            // painted over.
            if (i / Columns % 2 == 1)
                canvas.DrawRect(x, y, Cell, Cell + Line, ground);
            var place = pictures[i].Value;
            int Number(string name) => place.GetProperty(name).GetInt32();
            var (w, h) = (Number("w"), Number("h"));
            // Fits the picture into the cell with 4 pixels free on each side and never enlarges
            // it: 320 x 160 gets 0.5 and is drawn 160 x 80, at 4, 44 in its cell.
            var scale = Math.Min(1f, Math.Min((Cell - 8f) / w, (Cell - 8f) / h));
            // A picture without "sheet" lies in the atlas's own image beside the JSON.
            var file = place.TryGetProperty("sheet", out var sheet) ? $"{path}/{sheet.GetString()}.png" : path + ".png";
            // Each image is decoded once, however many pictures lie in it, and kept until the grid
            // is done.
            if (!images.TryGetValue(file, out var image))
                images[file] = image = SKImage.FromEncodedData(file) ?? throw new ContentException($"No image {file}: build it again with \"art {arguments[0]}\".");
            canvas.DrawImage(image, SKRect.Create(Number("x"), Number("y"), w, h),
                SKRect.Create(x + (Cell - w * scale) / 2, y + (Cell - h * scale) / 2, w * scale, h * scale),
                new SKSamplingOptions(SKCubicResampler.Mitchell));
            canvas.DrawText(pictures[i].Name, x + 4, y + Cell + 12, SKTextAlign.Left, font, ink);
        }
        foreach (var image in images.Values)
            image.Dispose();
        Png.Save(arguments[1], result);
    }
}
