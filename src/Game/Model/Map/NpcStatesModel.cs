using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Model;

/// What the characters of the story are up to. Remembered are those to whom the design gives a row of the save.
public interface INpcStatesModel
{
    LibNpcState? ReadNpcState(string npcId);
    void WriteNpcState(string npcId, LibNpcState state);
}

public sealed class NpcStatesModel(Storage storage) : BaseModel, INpcStatesModel
{
    [Inject] readonly ILibNpcStates libNpcStates = null!;
    [Inject] readonly ILibNpc libNpc = null!;

    readonly NpcStatesStorage storage = new(storage);

    public override void Init() => storage.Fill();

    public LibNpcState? ReadNpcState(string npcId)
    {
        var stateId = RowOf(npcId) is { } row ? storage[row] : null;
        return !string.IsNullOrEmpty(stateId) && libNpcStates.ContainsState(npcId, stateId) ? libNpcStates.GetState(npcId, stateId) : null;
    }

    public void WriteNpcState(string npcId, LibNpcState state)
    {
        if (RowOf(npcId) is { } row)
            storage[row] = state.StateId;
    }

    int? RowOf(string npcId) => libNpc.TryGetByStringId(npcId, out var npc) ? npc.DbId : null;
}
