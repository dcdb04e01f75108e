/*
 * Keeps an object's libId and state as one value under its id; changing either makes it differ
 * from its row, which the next commit then updates.
 */
using Cloudlift.Game.Saves.Rows;
using static System.FormattableString;

namespace Cloudlift.Game.Saves;

public record struct MetaObjectData(int LibId)
{
    /// <summary>
    /// Takes the place of the property the record would generate, so it must be set from the
    /// parameter here.
    /// </summary>
    public int LibId = LibId;
    public int State;

    public override readonly string ToString() => Invariant($"libId: {LibId}  state: {State}");
}

/// Meta object id to its state.
public sealed class MetaObjectStorage(Storage storage) : DictionaryStorage<MetaObject, int, MetaObjectData>(storage)
{
    public LocalDictionary<int, MetaObjectData> metaItems => localData;

    protected override int KeyOf(MetaObject row) => row.id;
    protected override MetaObjectData ToEntry(MetaObject row) => new(row.libId) { State = row.state };
    protected override MetaObject ToRow(int id, MetaObjectData data) => new() { id = id, libId = data.LibId, state = data.State };
}
