using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// Puts all quest items of a library id on the current level into a state.
public sealed class SetStateTransaction : BaseTransaction
{
    [Inject] readonly IAllMapObjectsInternal allInfoMapObject = null!;

    uint libId;
    int state;
    bool needNavigation;

    internal static SetStateTransaction Create(IReadOnlyDictionary<string, object?> parameters) => new()
    {
        libId = (uint)parameters.GetOrDefault("libId", 0),
        state = parameters.GetOrDefault("state", 0),
        needNavigation = parameters.GetOrDefault("move", false),
    };

    protected internal override bool IsValid() => libId != 0 && state >= 0;

    protected override void ClassSpecificExecute()
    {
        AddVisualAction(new MapItemSetStateActionData(libId, state, needNavigation));
        allInfoMapObject.GetMapObjectInternal(MapItemType.QuestItem)!.SetStateByLibId(libId, state);
    }

    protected override void RegisterParams() => LogInfo(("libId", libId), ("state", state), ("needNavigation", needNavigation));
}
