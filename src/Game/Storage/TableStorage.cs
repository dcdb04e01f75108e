using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.DataModel;

/// A table whose rows are found by a natural key: each row has one entry in the mirror.
/// Says how rows and entries turn into each other; loading and writing by difference are done here.
public abstract class TableStorage<TRow, TKey, TValue>(Storage storage) : BaseModelStorage(storage)
    where TRow : class, new()
    where TKey : notnull
{
    readonly HashSet<TKey> keys = [];
    readonly List<TRow> rows = []; // the same objects are read into each time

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
        Flush(); // what isn't written yet must not be lost by reading older rows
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
        var entries = Entries;
        storage.GetAllValues(rows);
        keys.Clear();
        foreach (var row in rows)
        {
            if (!IsOwn(row))
                continue;
            var key = KeyOf(row);
            if (!entries.TryGetValue(key, out var value))
                Delete(row);
            else if (keys.Add(key) && !IsEqual(row, value))
                Update(row, ToRow(key, value));
        }
        foreach (var (key, value) in entries)
            if (!keys.Contains(key))
                Insert(ToRow(key, value));
    }

    void Delete(TRow row)
    {
        if (LogsDeletes)
            storage.StorageLog($"[DB Delete] {row}");
        storage.Delete(row);
    }

    void Update(TRow stored, TRow row)
    {
        TableMap<TRow>.Instance.SetKey(row, TableMap<TRow>.Instance.Key(stored));
        storage.Update(row);
        storage.StorageLog($"[DB Update] old data {stored} \n new data {row}");
    }

    void Insert(TRow row)
    {
        if (LogsInserts)
            storage.StorageLog($"[DB Insert] {row}");
        storage.Insert(row);
    }
}

/// A table mirrored in an observable dictionary.
public abstract class DictionaryStorage<TRow, TKey, TValue>(Storage storage) : TableStorage<TRow, TKey, TValue>(storage)
    where TRow : class, new()
    where TKey : notnull
{
    protected readonly LocalDictionary<TKey, TValue> localData = [];

    protected sealed override ILocalValue Mirror => localData;
    protected sealed override Dictionary<TKey, TValue> Entries => localData.Inner;
    protected sealed override void AddEntry(TKey key, TValue value) => localData.Add(key, value);
}

/// A table mirrored in an observable list; of two entries with one key, the first is stored.
public abstract class ListStorage<TRow, TKey, TValue>(Storage storage) : TableStorage<TRow, TKey, TValue>(storage)
    where TRow : class, new()
    where TKey : notnull
{
    protected readonly LocalList<TValue> localData = [];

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
