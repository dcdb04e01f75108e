namespace Cloudlift.Game.Model;

/// The chests opened in each episode.
public interface IChestCollections
{
    (int Opened, int Total) GetEpisodeChestStatus(int episodeId);
    void OpenChest(int episodeId);
}
