/*
 * Wraps a List so that its owner hears of changes and a running transaction can take them back.
 * Before a change NoteForUndo keeps a copy of the whole list; after it OnChanged is raised.
 * UndoLog runs the kept steps newest first, so the list ends up as it was before the first of
 * them.
 */
using System.Collections;

namespace Cloudlift.Game.Saves;

/// A list that tells its owner about every change, after the change.
public sealed class LocalList<T>(UndoLog? undo = null) : IList<T>, ILocalValue
{
    readonly List<T> listValues = [];

    public event Action? OnChanged;

    public int Count => listValues.Count;
    public bool IsReadOnly => false;

    public T this[int index]
    {
        get => listValues[index];
        set
        {
            NoteForUndo();
            listValues[index] = value;
            ForceOnChange();
        }
    }

    public int IndexOf(T item) => listValues.IndexOf(item);
    public bool Contains(T item) => listValues.Contains(item);

    public void Add(T item)
    {
        NoteForUndo();
        listValues.Add(item);
        ForceOnChange();
    }

    public void Insert(int index, T item)
    {
        NoteForUndo();
        listValues.Insert(index, item);
        ForceOnChange();
    }

    public void RemoveAt(int index)
    {
        NoteForUndo();
        listValues.RemoveAt(index);
        ForceOnChange();
    }

    public bool Remove(T item)
    {
        // The note comes before it is known whether the item is there. When it isn't, the note
        // holds the same contents and OnChanged stays silent, unlike in LocalDictionary.
        NoteForUndo();
        var removed = listValues.Remove(item);
        if (removed)
            ForceOnChange();
        return removed;
    }

    public void Clear()
    {
        NoteForUndo();
        listValues.Clear();
        ForceOnChange();
    }

    /// Appends the other's elements.
    public void Fill(ILocalValue newValues)
    {
        NoteForUndo();
        if (newValues is LocalList<T> other)
            listValues.AddRange(other.listValues);
        ForceOnChange();
    }

    public void ForceOnChange() => OnChanged?.Invoke();

    /// These lists are short: the whole of it is kept.
    void NoteForUndo()
    {
        // The elements are copied now; a reference to the list would show its later contents.
        // Objects in the list are not copied themselves, so changes inside them don't come back.
        if (undo is { IsOn: true })
            undo.Add(PutBack([.. listValues]));
    }

    Action PutBack(T[] before) => () =>
    {
        // Works on the inner list directly, so that OnChanged is raised once, when all is back.
        listValues.Clear();
        listValues.AddRange(before);
        ForceOnChange();
    };

    public void CopyTo(T[] array, int arrayIndex) => listValues.CopyTo(array, arrayIndex);
    public List<T>.Enumerator GetEnumerator() => listValues.GetEnumerator();

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => listValues.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => listValues.GetEnumerator();
}
