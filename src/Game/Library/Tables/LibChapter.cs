namespace Cloudlift.Game.Library;

/// One island of the story. The costs buy one missing scroll or artifact, the rewards are for a complete collection.
public sealed record EpisodeData(
    int Id, string Asset, Reward ScrollReward, Reward ArtifactReward, int Order, int ChestsCount, Reward ScrollCost, Reward ArtifactCost);

public sealed class LibChapter : DesignTable<EpisodeData>
{
    int[] episodesOrder = [];

    /// Episode ids in the order in which they are played.
    public IReadOnlyList<int> EpisodesOrder => episodesOrder;

    public OrderedDictionary<int, EpisodeData>.ValueCollection Each => EachItem;

    public EpisodeData? GetChapter(int id) => this[id];

    /// 0 before the first one.
    public int GetPrevEpisodeId(int episodeId) => Array.IndexOf(episodesOrder, episodeId) is var place and > 0 ? episodesOrder[place - 1] : 0;

    /// 0 after the last one; the first one after an unknown one.
    public int GetNextEpisodeId(int episodeId) =>
        Array.IndexOf(episodesOrder, episodeId) + 1 is var next && next < episodesOrder.Length ? episodesOrder[next] : 0;

    /// The table's own reward: only read it.
    public Reward GetCollectionItemCost(int episodeId, CollectionItemType type) => (this[episodeId], type) switch
    {
        ({ } episode, CollectionItemType.Scroll) => episode.ScrollCost,
        ({ } episode, CollectionItemType.Artifact) => episode.ArtifactCost,
        _ => Reward.CreateEmpty(),
    };

    internal void Read(DesignDocument document, string table)
    {
        Clear();
        document.EachRecord(table, json =>
        {
            var episode = new EpisodeData(
                json["id"].AsInt(),
                json["asset"].AsNodeText(),
                RewardReader.Read(json["scrollReward"]),
                RewardReader.Read(json["artifactReward"]),
                json["order"].AsInt(),
                json["chests"].AsInt(),
                RewardReader.Read(json["scrollCost"]),
                RewardReader.Read(json["artifactCost"]));
            if (episode.Id > 0)
                Add(episode.Id, episode);
        });

        // Of two episodes with the same order the later one is played.
        episodesOrder = [.. EachItem.GroupBy(episode => episode.Order).OrderBy(same => same.Key).Select(same => same.Last().Id)];
    }
}
