using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Model;

/// What the characters of the story are up to. Only some are remembered.
public interface INpcStatesModel
{
    LibNpcState? ReadNpcState(string npcId);
    void WriteNpcState(string npcId, LibNpcState state);
}

public sealed class NpcStatesModel(Storage storage) : BaseModel, INpcStatesModel
{
    [Inject] readonly ILibNpcStates libNpcStates = null!;

    readonly NpcStatesStorage storage = new(storage);

    public override void Init() => storage.Fill();

    public LibNpcState? ReadNpcState(string npcId)
    {
        var stateId = NpcStatesStorage.Keeps(npcId) ? storage.ReadNpcState(npcId) : null;
        return !string.IsNullOrEmpty(stateId) && libNpcStates.ContainsState(npcId, stateId) ? libNpcStates.GetState(npcId, stateId) : null;
    }

    public void WriteNpcState(string npcId, LibNpcState state)
    {
        if (NpcStatesStorage.Keeps(npcId))
            storage.SetNpcState(npcId, state.StateId);
    }
}
