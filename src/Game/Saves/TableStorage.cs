using System.Runtime.InteropServices;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Saves;

/// A table whose rows are found by a natural key: each row has one entry in the mirror.
/// Says how rows and entries turn into each other; loading and writing by difference are done here.
public abstract class TableStorage<TRow, TKey, TValue>(Storage storage) : BaseModelStorage(storage)
    where TRow : class, new()
    where TKey : notnull
{
    /// The table as last read or written.
    protected readonly List<TRow> rows = [];

    readonly HashSet<TKey> keys = []; // of the entries that have a row

    protected abstract ILocalValue Mirror { get; }
    protected abstract Dictionary<TKey, TValue> Entries { get; }
    protected abstract void AddEntry(TKey key, TValue value);

    protected abstract TKey KeyOf(TRow row);
    protected abstract TValue ToEntry(TRow row);

    /// The row of an entry; its primary key may stay empty where the table gives it out.
    protected abstract TRow ToRow(TKey key, TValue value);

    protected virtual bool IsEqual(TRow row, TValue value) => EqualityComparer<TValue>.Default.Equals(ToEntry(row), value);

    /// False for rows that another storage looks after.
    protected virtual bool IsOwn(TRow row) => true;

    protected virtual bool LogsInserts => true;
    protected virtual bool LogsDeletes => false;

    public override void Fill()
    {
        if (!Flush())
            return; // the mirror is newer than what could be read
        Mirror.OnChanged -= Changed;
        Mirror.Clear();
        Load();
        storage.RegisterStorage(this);
        Mirror.OnChanged += Changed; // only now: loading changes nothing
        GetTableType = typeof(TRow);
    }

    /// Runs after the rows were read and before changes count.
    protected virtual void Load()
    {
        storage.GetAllValues(rows);
        knowsTable = true;
        keys.Clear();
        foreach (var row in rows)
            if (!IsOwn(row))
                continue;
            else if (keys.Add(KeyOf(row)))
                AddEntry(KeyOf(row), ToEntry(row));
            else
                Log.Error($"[DB] {typeof(TRow).Name} holds two rows for {KeyOf(row)}; the first one counts, this one is left alone: {row}");
    }

    protected internal override void Commit()
    {
        if (!knowsTable)
            storage.GetAllValues(rows);
        knowsTable = false;
        try
        {
            WriteDifferences(Entries);
        }
        catch
        {
            rows.Clear(); // half of them follow the mirror already, and stand where others stood
            throw;
        }
        knowsTable = true;
    }

    void WriteDifferences(Dictionary<TKey, TValue> entries)
    {
        keys.Clear();
        var kept = 0;
        foreach (var row in CollectionsMarshal.AsSpan(rows))
            if (Follow(row, entries) is { } stored)
                rows[kept++] = stored;
        rows.RemoveRange(kept, rows.Count - kept);
        if (keys.Count < entries.Count)
            foreach (var (key, value) in entries)
                if (!keys.Contains(key))
                    rows.Add(Insert(ToRow(key, value)));
    }

    /// Makes a stored row like its entry; none is left of one without an entry.
    TRow? Follow(TRow row, Dictionary<TKey, TValue> entries)
    {
        if (!IsOwn(row))
            return row;
        var key = KeyOf(row);
        if (!entries.TryGetValue(key, out var value))
            return Delete(row);
        return keys.Add(key) && !IsEqual(row, value) ? Update(row, ToRow(key, value)) : row;
    }

    TRow? Delete(TRow row)
    {
        if (LogsDeletes)
            storage.StorageLog($"[DB Delete] {row}");
        storage.Delete(row);
        return null;
    }

    TRow Update(TRow stored, TRow row)
    {
        TableMap<TRow>.Instance.SetKey(row, TableMap<TRow>.Instance.Key(stored));
        storage.Update(row);
        storage.StorageLog($"[DB Update] old data {stored} \n new data {row}");
        return row;
    }

    TRow Insert(TRow row)
    {
        if (LogsInserts)
            storage.StorageLog($"[DB Insert] {row}");
        storage.Insert(row);
        return row;
    }
}

/// A table mirrored in an observable dictionary.
public abstract class DictionaryStorage<TRow, TKey, TValue>(Storage storage) : TableStorage<TRow, TKey, TValue>(storage)
    where TRow : class, new()
    where TKey : notnull
{
    protected readonly LocalDictionary<TKey, TValue> localData = new(storage.Undo);

    protected sealed override ILocalValue Mirror => localData;
    protected sealed override Dictionary<TKey, TValue> Entries => localData.Inner;
    protected sealed override void AddEntry(TKey key, TValue value) => localData.Add(key, value);
}

/// A table mirrored in an observable list; of two entries with one key, the first is stored.
public abstract class ListStorage<TRow, TKey, TValue>(Storage storage) : TableStorage<TRow, TKey, TValue>(storage)
    where TRow : class, new()
    where TKey : notnull
{
    protected readonly LocalList<TValue> localData = new(storage.Undo);

    protected abstract TKey KeyOf(TValue entry);

    protected sealed override ILocalValue Mirror => localData;
    protected sealed override void AddEntry(TKey key, TValue value) => localData.Add(value);
    protected sealed override Dictionary<TKey, TValue> Entries
    {
        get
        {
            var entries = new Dictionary<TKey, TValue>();
            foreach (var entry in localData)
                entries.TryAdd(KeyOf(entry), entry);
            return entries;
        }
    }
}
