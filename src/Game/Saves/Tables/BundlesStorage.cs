using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

public record struct BundleData
{
    public int episodeId;
    public string? key;
    public string? path; // none while the download runs
    public int size;
    public int downloadedSize;
    public string? hash;
}

/// Episode id to the content that was downloaded for it.
public sealed class BundlesStorage(Storage storage) : DictionaryStorage<Bundles, int, BundleData>(storage)
{
    public LocalDictionary<int, BundleData> Data => localData;

    /// Written at once: a download goes on where it was, also after a crash.
    public void SetData(BundleData bundle)
    {
        localData[bundle.episodeId] = bundle;
        Flush();
    }

    protected override int KeyOf(Bundles row) => row.episodeId;
    protected override BundleData ToEntry(Bundles row) => new()
    {
        episodeId = row.episodeId, key = row.key, path = row.path, size = row.size, downloadedSize = row.downloadedSize, hash = row.hash,
    };
    protected override Bundles ToRow(int episode, BundleData bundle) => new()
    {
        episodeId = episode, key = bundle.key, path = bundle.path, size = bundle.size, downloadedSize = bundle.downloadedSize, hash = bundle.hash,
    };
}
