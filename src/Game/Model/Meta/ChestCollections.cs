/*
 * Keeps a saved count of opened chests for each episode, and pairs it with the total that the
 * library gives for that episode.
 */
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Model;

/// The chests opened in each episode.
public interface IChestCollections
{
    (int Opened, int Total) GetEpisodeChestStatus(int episodeId);
    void OpenChest(int episodeId);
}

public sealed class ChestCollections(Storage storage) : BaseModel, IChestCollections
{
    [Inject] readonly LibChapter libEpisode = null!;

    readonly ChestStorage storage = new(storage);

    public override void Init() => storage.Fill();

    /// <summary>
    /// An episode that the library doesn't know has a total of 0.
    /// </summary>
    public (int Opened, int Total) GetEpisodeChestStatus(int episodeId) => (Opened(episodeId), libEpisode[episodeId]?.ChestsCount ?? 0);
    /// <summary>
    /// Without an entry the count is 0, so the first chest stores 1.
    /// </summary>
    public void OpenChest(int episodeId) => storage.Data[episodeId] = Opened(episodeId) + 1;

    int Opened(int episodeId) => storage.Data.TryGetValue(episodeId, out var count) ? count : 0;
}
