namespace Cloudlift.Game.Library;

/// A scroll or an artifact. Count pieces make it complete; Order numbers the scrolls of an episode from 0.
public sealed record GameCollectionItem(int Id, int EpisodeId, CollectionItemType Type, int Count, int Order);

/// What can be collected, by item id.
public sealed class LibCollections : DesignTable<GameCollectionItem>
{
    internal void Read(DesignDocument document, string table)
    {
        Clear();
        var scrolls = new Dictionary<int, int>();
        document.EachRecord(table, json =>
        {
            var episodeId = json["episodeId"].AsInt();
            var type = CollectionItemTypes.Parse(json["type"].AsText());
            var order = 0;
            if (type == CollectionItemType.Scroll)
                scrolls[episodeId] = (order = scrolls.GetValueOrDefault(episodeId)) + 1;
            var item = new GameCollectionItem(json["id"].AsInt(), episodeId, type, json["count"].AsInt(), order);
            Set(item.Id, item);
        });
    }
}
