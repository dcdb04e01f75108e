using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

public record struct CollectionData
{
    public int id; // of the row it was loaded from; 0 for a new one
    public int episodeId;
    public string collectionType;
    public bool rewardReceived;
}

/// The collections whose reward was received; a row is found by episode and type.
public sealed class CollectionStatusStorage(Storage storage) : ListStorage<CollectionStatus, (int, string), CollectionData>(storage)
{
    public LocalList<CollectionData> Data => localData;

    protected override (int, string) KeyOf(CollectionStatus row) => (row.episodeId, row.collectionType ?? "");
    protected override (int, string) KeyOf(CollectionData entry) => (entry.episodeId, entry.collectionType);
    protected override CollectionData ToEntry(CollectionStatus row) => new()
    {
        id = row.id, episodeId = row.episodeId, collectionType = row.collectionType ?? "", rewardReceived = row.rewardReceived,
    };
    protected override bool IsEqual(CollectionStatus row, CollectionData entry) => entry.rewardReceived == row.rewardReceived;
    protected override CollectionStatus ToRow((int, string) key, CollectionData entry) => new()
    {
        episodeId = entry.episodeId, collectionType = entry.collectionType, rewardReceived = entry.rewardReceived,
    };
}
