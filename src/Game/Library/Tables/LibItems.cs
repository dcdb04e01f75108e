namespace Cloudlift.Game.Library;

/// Anything a player can hold: currencies, hearts, boosters, materials, collection items.
/// Chapter is the episode it belongs to, 0 for none.
public sealed record Item(int Id, string? AssetName, int Chapter);

public sealed class LibItems : DesignTable<Item>
{
    static readonly Item Unknown = new(0, null, 0);

    /// The item; for an unknown id an empty one, whose Id is 0.
    public new Item this[int id] => base[id] ?? Unknown;

    public Item GetItem(int id) => this[id];

    internal void Read(DesignDocument document, string table)
    {
        Clear();
        document.EachRecord(table, json =>
        {
            var item = new Item(json["id"].AsInt(), json["asset"].AsNodeText(), json["chapter"].AsInt());
            if (item.Id > 0)
                Add(item.Id, item);
        });
    }
}
