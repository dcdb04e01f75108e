/*
 * Loads fonts when they are first asked for and keeps them by the name that was asked. The indexer
 * calls Read, which tries the wanted file through TryRead and then looks for a replacement. All
 * fonts made here draw into the one Sheet.
 */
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
            // A replacement is kept under the missing name too, so a failed file is not tried and
            // logged at every access.
            if (!known.TryGetValue(name, out var font))
                known[name] = font = Read(name);
            return font;
        }
    }

    Font Read(string name)
    {
        // Goes through the indexer, so the empty name and the real one share one Font.
        if (name.Length == 0 && Names() is [var first, ..])
            return this[first];
        // Any other font says more than no text at all.
        return TryRead(name) ?? known.Values.FirstOrDefault() ?? Names().Where(other => other != name).Select(TryRead).FirstOrDefault(other => other != null)
            ?? throw new InvalidDataException($"No font could be read; put {FileOf(name)} back into {content.Root}");
    }

    static string FileOf(string name) => $"fonts/{name}.ttf";

    Font? TryRead(string name)
    {
        try { return new Font(name, content.Read(FileOf(name)), Sheet); }
        catch (Exception failure) when (failure is IOException or InvalidDataException)
        {
            Log.Error($"[Fonts] Cannot use {content.Root}/{FileOf(name)}: {failure.Message}");
            return null;
        }
    }

    /// <summary>
    /// Ordinal order makes "first" independent of the machine's language and of the directory's own
    /// order.
    /// </summary>
    string[] Names() => Directory.Exists(content.Resolve("fonts"))
        ? [.. Directory.EnumerateFiles(content.Resolve("fonts"), "*.ttf").Select(path => Path.GetFileNameWithoutExtension(path)).Order(StringComparer.Ordinal)]
        : [];
}
