/*
 * Keeps one amount per episode in an observable dictionary; at a commit the base class compares it
 * with the rows and writes only the differences.
 */
using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

/// Episode id to the number of chests opened there.
public sealed class ChestStorage(Storage storage) : DictionaryStorage<ChestCollection, int, int>(storage)
{
    public LocalDictionary<int, int> Data => localData;

    protected override int KeyOf(ChestCollection row) => row.episodeId;
    protected override int ToEntry(ChestCollection row) => row.amount;
    protected override ChestCollection ToRow(int episode, int amount) => new() { episodeId = episode, amount = amount };
}
