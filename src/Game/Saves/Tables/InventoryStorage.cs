using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

/// Item id to the amount that the player holds.
public sealed class InventoryStorage(Storage storage) : DictionaryStorage<Item, int, int>(storage)
{
    public LocalDictionary<int, int> items => localData;

    protected override int KeyOf(Item row) => row.id;
    protected override int ToEntry(Item row) => row.amount;
    protected override Item ToRow(int id, int amount) => new() { id = id, amount = amount };
}
