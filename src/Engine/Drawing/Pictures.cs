using System.Numerics;
using System.Text.Json;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Engine.Drawing;

/// Every picture below `content/art`, by name: "board/Box" is the picture "Box" of the atlas `board.json`,
/// or, when there is none, the file `board/Box.png`. At hand at once; pixels reach the graphics card when first drawn.
public sealed class Pictures(Folder content)
{
    const string Art = "art/";

    readonly Dictionary<string, Sprite?> known = [];
    readonly Dictionary<string, Sprite> placeholders = [];
    readonly HashSet<string> atlases = [];

    /// Those of atlases, by their files' names.
    readonly Dictionary<string, Texture> images = [];

    /// What is missing shows as a yellow square with its name, and is named once in the log.
    public Sprite this[string name]
    {
        get
        {
            if (Find(name) is { } sprite)
                return sprite;
            if (!placeholders.TryGetValue(name, out var placeholder))
            {
                Log.Error($"[Pictures] No picture \"{name}\" in {content.Root}/{Art}");
                placeholders[name] = placeholder = new Sprite(Placeholder.For(name[(name.LastIndexOf('/') + 1)..]));
            }
            return placeholder;
        }
    }

    /// The picture that an address leads to.
    public Sprite? Find(AssetFile file) => file.Name.StartsWith(Art, StringComparison.Ordinal) ? Find(file.Name[Art.Length..]) : null;

    public Sprite? Find(string name)
    {
        if (known.TryGetValue(name, out var sprite))
            return sprite;
        var slash = name.LastIndexOf('/');
        if (slash > 0 && atlases.Add(name[..slash]))
            ReadAtlas(name[..slash]);
        if (!known.TryGetValue(name, out sprite))
            known[name] = sprite = !images.ContainsKey(name) && content.Exists(FileOf(name)) ? new Sprite(Read(content, name)) : null;
        return sprite;
    }

    /// An image that many pictures share ("board", or "board/boxes" of an atlas that has several), or the one of a picture.
    public Texture? FindImage(string name)
    {
        // Also looks for an atlas of this name.
        Find($"{name}/");
        var picture = Find(name);
        return images.GetValueOrDefault(name) ?? picture?.Texture;
    }

    /// Everything in one atlas.
    public IEnumerable<Sprite> All(string atlas)
    {
        Find($"{atlas}/");
        foreach (var (name, sprite) in known)
            if (sprite is not null && name.StartsWith(atlas, StringComparison.Ordinal) && name.LastIndexOf('/') == atlas.Length)
                yield return sprite;
    }

    /// The whole image of this name.
    public static Texture Read(Folder content, string name) => Texture.FromFile(content.Resolve(FileOf(name)));

    static string FileOf(string name) => $"{Art}{name}.png";

    void ReadAtlas(string atlas)
    {
        var file = $"{Art}{atlas}.json";
        if (!content.Exists(file))
            return;
        try
        {
            // One image for all, or several, each with what is needed together.
            using var document = JsonDocument.Parse(content.Read(file));
            var sizes = document.RootElement.TryGetProperty("sheets", out var sheets) ? sheets : default;
            foreach (var picture in document.RootElement.GetProperty("pictures").EnumerateObject())
            {
                var name = picture.Value.TryGetProperty("sheet", out var sheet) ? sheet.GetString()! : "";
                var image = name == "" ? atlas : $"{atlas}/{name}";
                if (!images.TryGetValue(image, out var texture))
                    images[image] = texture = sizes.ValueKind == JsonValueKind.Object && sizes.TryGetProperty(name, out var size)
                        ? Texture.FromFile(content.Resolve(FileOf(image)), size[0].GetInt32(), size[1].GetInt32()) : Read(content, image);
                known[$"{atlas}/{picture.Name}"] = ReadSprite(texture, picture.Name, picture.Value);
            }
        }
        catch (Exception failure) when (failure is JsonException or KeyNotFoundException or InvalidOperationException or IOException)
        {
            Log.Error($"[Pictures] Cannot read {content.Root}/{file}: {failure.Message}");
        }
    }

    static Sprite ReadSprite(Texture texture, string name, JsonElement picture)
    {
        float Number(string of) => picture.GetProperty(of).GetSingle();
        // Without its image every picture of an atlas stands there with its own name.
        if (texture.File is null)
            return new Sprite(Placeholder.For(name)) { PixelsPerUnit = Placeholder.Size * Number("scale") / Number("h") };
        var border = picture.GetProperty("border");
        return new Sprite(texture, new PixelRect((int)Number("x"), (int)Number("y"), (int)Number("w"), (int)Number("h")), name)
        {
            // The file counts from the top.
            Pivot = new Vector2(Number("pivotX"), 1 - Number("pivotY")),
            PixelsPerUnit = Number("scale"),
            // The file counts left, top, right, bottom.
            Border = new Border(border[0].GetSingle(), border[3].GetSingle(), border[2].GetSingle(), border[1].GetSingle()),
        };
    }
}
