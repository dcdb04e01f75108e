/*
 * Mirrors entry points in a dictionary keyed by level and uid together, while the table's own id
 * is only carried along in dbId.
 */
using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

public readonly record struct EntryPointId(int GameLevel, string UID)
{
    public static EntryPointId Create(int gameLevel, string uid) => new(gameLevel, uid);
}

public record struct EntryPointData
{
    public int GameLevel;
    public string UID;
    public EntryStatus State;
    public int dbId; // of the row it was loaded from; 0 for a new one

    public EntryPointData(EntryPointId id)
    {
        GameLevel = id.GameLevel;
        UID = id.UID;
    }
}

/// The ways into the exploration levels.
public sealed class EntryPointStorage(Storage storage) : DictionaryStorage<EntryPoint, EntryPointId, EntryPointData>(storage)
{
    public LocalDictionary<EntryPointId, EntryPointData> items => localData;

    /// <summary>
    /// A null uid is read as an empty one, since the key's string isn't nullable.
    /// </summary>
    protected override EntryPointId KeyOf(EntryPoint row) => new(row.levelId, row.uid ?? "");
    protected override EntryPointData ToEntry(EntryPoint row) => new(KeyOf(row)) { State = (EntryStatus)row.state, dbId = row.id };
    /// <summary>
    /// The key matches already when this is called. dbId is left out because an entry made in play
    /// has 0 there, whatever id its row has.
    /// </summary>
    protected override bool IsEqual(EntryPoint row, EntryPointData entry) => (int)entry.State == row.state;
    /// <summary>
    /// The id stays unset: an update copies it from the stored row.
    /// </summary>
    protected override EntryPoint ToRow(EntryPointId key, EntryPointData entry) => new()
    {
        levelId = key.GameLevel, uid = key.UID, state = (int)entry.State,
    };
}
