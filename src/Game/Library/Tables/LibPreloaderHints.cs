/*
 * Fills a dictionary of loading hints from a design table and looks them up by name; each Read
 * empties it first, so nothing of an earlier load remains.
 */
using System.Diagnostics.CodeAnalysis;

namespace Cloudlift.Game.Library;

/// A picture shown while a level loads.
public sealed record PreloaderHint(int Id, string Name, string? ImagePath);

/// The hints by name.
public sealed class LibPreloaderHints
{
    readonly Dictionary<string, PreloaderHint> hints = [];

    public IReadOnlyCollection<PreloaderHint> EachItem => hints.Values;

    public bool GetHint(string? name, [NotNullWhen(true)] out PreloaderHint? hint)
    {
        hint = null;
        // A null name must stop here, because the dictionary throws on a null key.
        return !string.IsNullOrEmpty(name) && hints.TryGetValue(name, out hint);
    }

    internal void Read(DesignDocument document, string table)
    {
        hints.Clear();
        document.EachRecord(table, json =>
        {
            var name = json["name"].AsText() ?? throw new FormatException("the hint's name is missing");
            // Assigning through the indexer lets the later of two records with one name win.
            hints[name] = new(json["id"].AsInt(), name, json["imagePath"].AsText());
        });
    }
}
