using System.Text.Json;
using System.Text.RegularExpressions;
using SkiaSharp;

namespace Cloudlift.ContentBuilder.Art;

/// Atlases for a game to hand out. An island shows a fifth of its things at a time, and people a few of their poses: in there each
/// has an image of its own, and takes memory only while it is looked at. In the repository whole atlases are quicker to paint and to compare.
public static partial class PicturesApart
{
    /// What has fewer pixels stays with others in its sheet: every change of image is a draw call.
    const int Small = 20_000;

    /// The steps of a movement follow each other; the stages of a building don't.
    [GeneratedRegex(@"(?<=[a-z])(?<!build)\d+(?=$|_)")]
    private static partial Regex Step { get; }

    public static void Make(string content, string[] rest)
    {
        if (rest is not [var folder])
            throw new ContentException("Please name a folder for the atlases.");
        Directory.CreateDirectory(Path.Combine(folder, "art"));
        Parallel.ForEach(Directory.GetFiles(Path.Combine(content, "art/lists"), "*.jsonc"), file =>
        {
            var atlas = Path.Combine("art", Path.GetFileNameWithoutExtension(file));
            if (PictureList.Read(file) is { Apart: true } list)
                Take(Path.Combine(content, atlas), list, Path.Combine(folder, atlas));
        });
    }

    static void Take(string atlas, PictureList list, string into)
    {
        using var document = JsonDocument.Parse(File.ReadAllText(atlas + ".json"));
        var images = new Dictionary<string, SKBitmap>();
        var pictures = new Dictionary<string, SKBitmap>();
        var large = new HashSet<string>();
        foreach (var picture in document.RootElement.GetProperty("pictures").EnumerateObject())
        {
            int Number(string of) => picture.Value.GetProperty(of).GetInt32();
            var sheet = list.SheetOf(picture.Name);
            if (!images.TryGetValue(sheet, out var image))
                images[sheet] = image = Png.Read(sheet == "" ? atlas + ".png" : Path.Combine(atlas, sheet + ".png"));
            var part = new SKBitmap();
            image.ExtractSubset(part, SKRectI.Create(Number("x"), Number("y"), Number("w"), Number("h")));
            pictures[picture.Name] = part.Copy();
            part.Dispose();
            if (Number("w") * Number("h") >= Small)
                large.Add(Step.Replace(picture.Name, ""));
        }
        Atlas.SaveSheets(into, list, pictures, name => Step.Replace(name, "") is var own && large.Contains(own) ? own : list.SheetOf(name));
        foreach (var bitmap in images.Values.Concat(pictures.Values))
            bitmap.Dispose();
    }
}
