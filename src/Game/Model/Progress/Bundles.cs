using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Model;

/// The downloaded content of each episode.
public interface IEpisodeBundles
{
    /// An empty record when nothing was downloaded.
    BundleData GetBundleData(int episodeId);

    /// Saved at once, so that a download goes on where it was.
    void SetBundleData(BundleData bundle);
    void RemoveBundle(int episodeId);
}

public sealed class Bundles(Storage storage) : BaseModel, IEpisodeBundles
{
    readonly BundlesStorage storage = new(storage);

    public override void Init() => storage.Fill();

    public BundleData GetBundleData(int episodeId) => storage.Data.TryGetValue(episodeId, out var bundle) ? bundle : default;
    public void SetBundleData(BundleData bundle) => storage.SetData(bundle);
    public void RemoveBundle(int episodeId) => storage.Data.Remove(episodeId);
}
