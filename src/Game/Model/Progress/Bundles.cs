using Cloudlift.Game.DataModel;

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
