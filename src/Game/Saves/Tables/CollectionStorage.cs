using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

/// Collection item id to an amount.
public abstract class CollectionStorage<TRow>(Storage storage) : DictionaryStorage<TRow, int, int>(storage)
    where TRow : CollectionItemBase, new()
{
    public LocalDictionary<int, int> Data => localData;

    protected override int KeyOf(TRow row) => row.id;
    protected override int ToEntry(TRow row) => row.amount;
    protected override TRow ToRow(int id, int amount) => new() { id = id, amount = amount };
}

/// Held by the player.
public sealed class CollectionItemsStorage(Storage storage) : CollectionStorage<CollectionItem>(storage);

/// Received, and not yet presented as new.
public sealed class CollectionNewItemsStorage(Storage storage) : CollectionStorage<CollectionNewItems>(storage);

/// Not yet looked at.
public sealed class CollectionUnviewedItemsStorage(Storage storage) : CollectionStorage<CollectionUnviewedItem>(storage);
