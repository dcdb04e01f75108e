/*
 * Wraps a Dictionary so that its owner hears of changes and a running transaction can take them
 * back. A change has a fixed order: the old contents are noted, the inner dictionary changes, then
 * OnChanged is raised. The notes are closures which UndoLog.TakeBack runs newest first. They go
 * through the public indexer and Remove, so undoing raises OnChanged too, and adds no new notes
 * because the log is off meanwhile.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Cloudlift.Game.Saves;

/// A dictionary that tells its owner about every operation that may have changed it,
/// after the change. Raised also when nothing came of it: listeners only set a mark.
public sealed class LocalDictionary<TKey, TValue>(UndoLog? undo = null) : IDictionary<TKey, TValue>, ILocalValue where TKey : notnull
{
    readonly Dictionary<TKey, TValue> collection = [];

    public event Action? OnChanged;

    public int Count => collection.Count;
    public bool IsReadOnly => false;
    public Dictionary<TKey, TValue>.KeyCollection Keys => collection.Keys;
    public Dictionary<TKey, TValue>.ValueCollection Values => collection.Values;

    public TValue this[TKey key]
    {
        get => collection[key];
        set
        {
            NoteForUndo(key);
            collection[key] = value;
            ForceOnChange();
        }
    }

    public bool ContainsKey(TKey key) => collection.ContainsKey(key);
    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value) => collection.TryGetValue(key, out value);

    public void Add(TKey key, TValue value)
    {
        // With a key that exists, the inner Add throws after the note is made. That note merely
        // puts back the value that is still there.
        NoteForUndo(key);
        collection.Add(key, value);
        ForceOnChange();
    }

    public bool Remove(TKey key)
    {
        NoteForUndo(key);
        var removed = collection.Remove(key);
        ForceOnChange();
        return removed;
    }

    public void Clear()
    {
        // The copy must be made before the clearing. Putting it back removes no keys: whatever was
        // added after the clearing has been taken out by then, as later steps are undone first.
        if (undo is { IsOn: true })
            undo.Add(PutBack([.. collection]));
        collection.Clear();
        ForceOnChange();
    }

    /// Adds the other's pairs and replaces those of equal keys; further pairs stay.
    public void Fill(ILocalValue newValues)
    {
        // A container of another kind, or this one itself, adds nothing, but OnChanged is raised
        // all the same.
        if (newValues is LocalDictionary<TKey, TValue> other && other != this)
            foreach (var (key, value) in other.collection)
            {
                NoteForUndo(key);
                collection[key] = value;
            }
        ForceOnChange();
    }

    public void ForceOnChange() => OnChanged?.Invoke();

    void NoteForUndo(TKey key)
    {
        // For {a: 1}, setting a to 2 notes that a goes back to 1, and setting b notes that b is
        // taken out.
        if (undo is { IsOn: true })
            undo.Add(collection.TryGetValue(key, out var before) ? PutBack([new(key, before)]) : TakeOut(key));
    }

    Action TakeOut(TKey key) => () => Remove(key);

    Action PutBack(KeyValuePair<TKey, TValue>[] before) => () =>
    {
        foreach (var (key, value) in before)
            this[key] = value;
    };

    public Dictionary<TKey, TValue>.Enumerator GetEnumerator() => collection.GetEnumerator();

    /// <summary>
    /// Changes made through this reach neither the undo log nor OnChanged.
    /// </summary>
    internal Dictionary<TKey, TValue> Inner => collection;

    ICollection<KeyValuePair<TKey, TValue>> Pairs => collection;
    bool ICollection<KeyValuePair<TKey, TValue>>.Contains(KeyValuePair<TKey, TValue> item) => Pairs.Contains(item);
    void ICollection<KeyValuePair<TKey, TValue>>.Add(KeyValuePair<TKey, TValue> item) => Add(item.Key, item.Value);
    void ICollection<KeyValuePair<TKey, TValue>>.CopyTo(KeyValuePair<TKey, TValue>[] array, int arrayIndex) => Pairs.CopyTo(array, arrayIndex);

    bool ICollection<KeyValuePair<TKey, TValue>>.Remove(KeyValuePair<TKey, TValue> item)
    {
        // The pair goes only when its value matches too. If nothing is removed, the note just
        // restores what still holds.
        NoteForUndo(item.Key);
        var removed = Pairs.Remove(item);
        ForceOnChange();
        return removed;
    }

    ICollection<TKey> IDictionary<TKey, TValue>.Keys => collection.Keys;
    ICollection<TValue> IDictionary<TKey, TValue>.Values => collection.Values;
    IEnumerator<KeyValuePair<TKey, TValue>> IEnumerable<KeyValuePair<TKey, TValue>>.GetEnumerator() => collection.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => collection.GetEnumerator();
}
