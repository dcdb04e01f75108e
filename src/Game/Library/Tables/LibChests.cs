namespace Cloudlift.Game.Library;

/// A map item that is a chest, and the table of map items that it stands in.
public sealed record ChestData(int ChestId, MapItemType ChestType);

public sealed class LibChests : DesignTable<ChestData>
{
    public ChestData? GetChest(int id) => this[id];

    internal void Read(DesignDocument document, string table)
    {
        Clear();
        document.EachRecord(table, json =>
        {
            var chest = new ChestData(json["itemId"].AsInt(), json["type"].AsText() switch
            {
                "simple" => MapItemType.SimpleItem,
                "quest" => MapItemType.QuestItem,
                var other => throw new FormatException("unknown collection item type " + other),
            });
            Set(chest.ChestId, chest);
        });
    }
}
