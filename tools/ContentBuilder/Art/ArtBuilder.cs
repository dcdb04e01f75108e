using SkiaSharp;

namespace Cloudlift.ContentBuilder.Art;

/// Turns the picture lists into what the game loads.
public static class ArtBuilder
{
    public static void Build(string content, string[] names)
    {
        var art = Path.Combine(content, "art");
        Directory.CreateDirectory(Path.Combine(art, "icons"));
        var lists = Path.Combine(art, "lists");
        if (names.Length == 0)
            names = Directory.GetFiles(lists, "*.jsonc").Select(file => Path.GetFileNameWithoutExtension(file)).Order().ToArray();

        using var drawings = new Drawings(art);
        foreach (var name in names)
        {
            var file = Path.Combine(lists, name + ".jsonc");
            if (!File.Exists(file))
                throw new ContentException($"No picture list \"{name}\": {file} is not there.");
            var list = PictureList.Read(file);
            var painter = new PicturePainter(list, drawings);
            var pictures = list.Pictures.Keys.ToDictionary(picture => picture, painter.Paint);
            switch (list.Save)
            {
                case "atlas": Atlas.Save(Path.Combine(art, name), list, pictures); break;
                case "frames": Atlas.Save(Path.Combine(art, name), list, pictures, asFrames: true); break;
                case "files": SaveEach(Path.Combine(art, name), pictures); break;
                default: throw new ContentException($"{file}: \"save\" is \"{list.Save}\"; it can be \"atlas\", \"frames\" or \"files\".");
            }
            Console.WriteLine($"{name}: {pictures.Count} pictures");
            foreach (var bitmap in pictures.Values)
                bitmap.Dispose();
        }
    }

    static void SaveEach(string folder, Dictionary<string, SKBitmap> pictures)
    {
        Directory.CreateDirectory(folder);
        foreach (var (name, bitmap) in pictures)
            Png.Save(Path.Combine(folder, name + ".png"), bitmap);
    }
}
