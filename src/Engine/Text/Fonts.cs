using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Engine.Text;

/// The fonts below `content/fonts`, by the names of their files. No name means the first of them.
public sealed class Fonts(Folder content)
{
    readonly Dictionary<string, Font> known = [];

    public GlyphSheet Sheet { get; } = new();

    public Font this[string name]
    {
        get
        {
            if (!known.TryGetValue(name, out var font))
                known[name] = font = Read(name);
            return font;
        }
    }

    Font Read(string name)
    {
        if (name.Length == 0 && FirstName() is { Length: > 0 } first)
            return this[first];
        var file = $"fonts/{name}.ttf";
        try { return new Font(name, content.Read(file), Sheet); }
        catch (Exception failure) when (failure is IOException or InvalidDataException)
        {
            Log.Error($"[Fonts] Cannot use {content.Root}/{file}: {failure.Message}");
            // Any other font says more than no text at all.
            foreach (var other in known.Values)
                return other;
            throw new InvalidDataException($"No font could be read; put {file} back into {content.Root}", failure);
        }
    }

    string? FirstName() => Directory.Exists(content.Resolve("fonts"))
        ? Directory.EnumerateFiles(content.Resolve("fonts"), "*.ttf").Select(Path.GetFileNameWithoutExtension).Order(StringComparer.Ordinal).FirstOrDefault()
        : null;
}
