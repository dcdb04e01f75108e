/*
 * Paints the pictures of the named lists, or of each list in the folder when no name is given, and
 * saves them in the form the list asks for. Lists are built in parallel, each with its own
 * Drawings and PicturePainter, so the caches in these need no lock. What the threads share is the
 * set of used drawing names: it is merged under a lock and read only after the loop has ended.
 */
using SkiaSharp;

namespace Cloudlift.ContentBuilder.Art;

/// Turns the picture lists into what the game loads.
public static class ArtBuilder
{
    public static void Build(string content, string[] names)
    {
        var art = Path.Combine(content, "art");
        // Drawings lists this folder as soon as it is made, and listing a missing folder throws.
        Directory.CreateDirectory(Path.Combine(art, "icons"));
        var lists = Path.Combine(art, "lists");
        // Noted before names is filled in: after a build of a few lists, drawings of the others
        // would look unused.
        var all = names.Length == 0;
        if (all)
            names = Directory.GetFiles(lists, "*.jsonc").Select(file => Path.GetFileNameWithoutExtension(file)).Order().ToArray();

        var used = new HashSet<string>();
        Parallel.ForEach(names, name =>
        {
            using var drawings = new Drawings(art);
            Console.WriteLine($"{name}: {Build(art, name, drawings)} pictures");
            lock (used)
                used.UnionWith(drawings.Used);
        });
        if (all)
            foreach (var drawing in Drawings.Without(art, used))
                Console.WriteLine($"No picture uses {drawing}: it can go.");
    }

    /// How many pictures the list has.
    static int Build(string art, string name, Drawings drawings)
    {
        var painter = new PicturePainter(art, drawings);
        var list = painter.List(name);
        Dictionary<string, SKBitmap> pictures;
        try
        {
            pictures = list.Pictures.Keys.ToDictionary(picture => picture, picture => painter.Paint(list, picture));
        }
        catch (ContentException error)
        {
            // Puts the list's name in front, since the painter's message may name only the picture
            // and the layer's trouble.
            throw new ContentException($"{name}.jsonc: {error.Message}", error);
        }
        switch (list.Save)
        {
            case "atlas": Atlas.Save(Path.Combine(art, name), list, pictures); break;
            case "frames": Atlas.Save(Path.Combine(art, name), list, pictures, asFrames: true); break;
            case "files": SaveEach(Path.Combine(art, name), pictures); break;
            default: throw new ContentException($"{name}.jsonc: \"save\" is \"{list.Save}\"; it can be \"atlas\", \"frames\" or \"files\".");
        }
        // Bitmaps hold native memory, so they go as soon as they are saved. The dictionary keeps
        // its entries, so its count still holds below.
        foreach (var bitmap in pictures.Values)
            bitmap.Dispose();
        if (name == "title")
            ProgramIcon.Save(Path.Combine(art, "../../src/Cloudlift/macOS/Cloudlift.icns"), painter, list, "icon");
        return pictures.Count;
    }

    static void SaveEach(string folder, Dictionary<string, SKBitmap> pictures)
    {
        Directory.CreateDirectory(folder);
        foreach (var (name, bitmap) in pictures)
            Png.Save(Path.Combine(folder, name + ".png"), bitmap);
    }
}
