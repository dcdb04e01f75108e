using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

/// Single numbers. Several owners share the table: each loads its own keys and leaves the others alone.
public sealed class IntegerValuesStorage(Storage storage) : DictionaryStorage<IntegerValues, IntegerType, long>(storage)
{
    readonly HashSet<IntegerType> filter = [];

    public LocalDictionary<IntegerType, long> number => localData;

    public int GetInt(IntegerType key, int fallback = 0) => localData.TryGetValue(key, out var value) ? (int)value : fallback;

    /// Without keys, every row is this storage's own.
    public void Fill(params ReadOnlySpan<IntegerType> keys)
    {
        if (!Flush()) // still with the old keys
            return;
        filter.Clear();
        foreach (var key in keys)
            filter.Add(key);
        base.Fill();
    }

    public override void Fill() => Fill([]);

    protected override bool IsOwn(IntegerValues row) => filter.Count == 0 || filter.Contains(KeyOf(row));
    protected override IntegerType KeyOf(IntegerValues row) => (IntegerType)row.id;
    protected override long ToEntry(IntegerValues row) => row.value;
    protected override IntegerValues ToRow(IntegerType key, long value) => new() { id = (int)key, value = value };
}
