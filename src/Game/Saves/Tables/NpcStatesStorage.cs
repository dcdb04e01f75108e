using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

/// What the named characters of the map are up to. Only these four have a place in the table.
public sealed class NpcStatesStorage(Storage storage) : DictionaryStorage<NpcStates, int, string?>(storage)
{
    static readonly Dictionary<string, int> numericIdsByStringIds = new()
    {
        ["Mara"] = 0,
        ["Boy"] = 1,
        ["Osric"] = 2,
        ["Tamo"] = 3,
    };

    /// Ask first when the character may be another one: reading and setting its state is an error.
    public static bool Keeps(string npcId) => numericIdsByStringIds.ContainsKey(npcId);

    public void SetNpcState(string npcId, string? stateId) => localData[numericIdsByStringIds[npcId]] = stateId;

    public string? ReadNpcState(string npcId) => localData.TryGetValue(numericIdsByStringIds[npcId], out var stateId) ? stateId : null;

    protected override bool LogsInserts => false;

    protected override int KeyOf(NpcStates row) => row.id;
    protected override string? ToEntry(NpcStates row) => row.stateId;
    protected override NpcStates ToRow(int id, string? stateId) => new() { id = id, stateId = stateId };
}
