using Cloudlift.Game.Library;

namespace Cloudlift.Game.Model;

/// What the characters of the story are up to. Only some are remembered.
public interface INpcStatesModel
{
    LibNpcState? ReadNpcState(string npcId);
    void WriteNpcState(string npcId, LibNpcState state);
}
