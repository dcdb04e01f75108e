using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

public record struct RefillInfo
{
    public int Amount;
    public long lastRefillTs;
    public bool needSpend;
}

/// Item id to its refilling amount.
public sealed class RefilableStorage(Storage storage) : DictionaryStorage<Refilable, int, RefillInfo>(storage)
{
    public LocalDictionary<int, RefillInfo> refilable => localData;

    protected override int KeyOf(Refilable row) => row.id;
    protected override RefillInfo ToEntry(Refilable row) => new() { Amount = row.amount, lastRefillTs = row.refillTs, needSpend = row.needSpend > 0 };
    protected override Refilable ToRow(int id, RefillInfo info) => new()
    {
        id = id, amount = info.Amount, needSpend = info.needSpend ? 1 : 0, refillTs = info.lastRefillTs,
    };
}
