using static System.FormattableString;

namespace Cloudlift.Game.Saves.Rows;

/// The content that was downloaded for an episode.
public sealed class Bundles : ISQLDumper
{
    public int episodeId { get; set; }
    public string? key { get; set; } // in the content index
    public string? path { get; set; } // none while the download runs
    public int size { get; set; }
    public int downloadedSize { get; set; }
    public string? hash { get; set; }

    public string ToDump() => Invariant(
        $"{episodeId}, {SqlText.Quote(key)}, {SqlText.Quote(path)}, {size}, {downloadedSize}, {SqlText.Quote(hash)}");
    public override string ToString() => Invariant(
        $"[Item: Id={episodeId},  key = '{key}',  path = '{path}', size = {size}, downloadedSize = {downloadedSize}, hash = '{hash}' ]");
}
