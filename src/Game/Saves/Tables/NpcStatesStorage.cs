using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

/// What the characters of the map are up to, each in the row that the design has given it.
public sealed class NpcStatesStorage(Storage storage) : DictionaryStorage<NpcStates, int, string?>(storage)
{
    public string? this[int row]
    {
        get => localData.TryGetValue(row, out var stateId) ? stateId : null;
        set => localData[row] = value;
    }

    protected override bool LogsInserts => false;

    protected override int KeyOf(NpcStates row) => row.id;
    protected override string? ToEntry(NpcStates row) => row.stateId;
    protected override NpcStates ToRow(int id, string? stateId) => new() { id = id, stateId = stateId };
}
