using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

// Both are saved with the step of the story that they belong to, however long the map takes to come to them: who closes
// the game in the middle of a talk finds everybody where the story has put them.

/// Who walks the map from now on.
public sealed class SetGroupTransaction : BaseTransaction
{
    [Inject] readonly ICharactersGroupModel model = null!;

    int groupId;

    internal static SetGroupTransaction Create(IReadOnlyDictionary<string, object?> parameters) => new() { groupId = parameters.GetOrDefault("groupId", 0) };

    public override string TransactionName => "setGroup";

    protected internal override bool IsValid() => groupId != 0;

    protected override void ClassSpecificExecute()
    {
        if (model.TryGetGroupInfo(groupId, out _))
            model.Choose(groupId);
        AddVisualAction(new SetGroupActionData(groupId));
    }

    protected override void RegisterParams() => LogInfo(("groupId", groupId));
}

/// What a character is up to from now on.
public sealed class NpcSetStateTransaction : BaseTransaction
{
    [Inject] readonly ILibNpcStates libNpcStates = null!;
    [Inject] readonly INpcStatesModel model = null!;

    string npcId = "", stateId = "";

    internal static NpcSetStateTransaction Create(IReadOnlyDictionary<string, object?> parameters) =>
        new() { npcId = parameters.GetOrDefault("npcId", ""), stateId = parameters.GetOrDefault("stateId", "") };

    public override string TransactionName => "npcSetState";

    protected internal override bool IsValid() => true;

    protected override void ClassSpecificExecute()
    {
        if (libNpcStates.ContainsState(npcId, stateId))
            model.WriteNpcState(npcId, libNpcStates.GetState(npcId, stateId));
        AddVisualAction(new NpcSetStateActionData(npcId, stateId));
    }

    protected override void RegisterParams() => LogInfo(("npcId", npcId), ("stateId", stateId));
}
