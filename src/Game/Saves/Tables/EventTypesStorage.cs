/*
 * Keeps a list of ids in which each entry is its own key, so a commit inserts or deletes rows and
 * never updates one.
 */
using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

/// The types of timed events that the player has met.
public sealed class EventTypesStorage(Storage storage) : ListStorage<EventTypes, int, int>(storage)
{
    public bool Contains(int type) => localData.Contains(type);

    public void WriteType(int type)
    {
        // Without this check a type met twice would stand twice in the list, though with one row.
        if (!Contains(type))
            localData.Add(type);
    }

    protected override bool LogsInserts => false;

    protected override int KeyOf(EventTypes row) => row.id;
    protected override int KeyOf(int type) => type;
    protected override int ToEntry(EventTypes row) => row.id;
    protected override EventTypes ToRow(int key, int type) => new() { id = type };
}
