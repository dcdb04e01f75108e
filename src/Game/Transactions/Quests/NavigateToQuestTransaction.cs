using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Transactions;

/// Leads the camera to what a quest asks for first, once for each of its tasks.
public sealed class NavigateToQuestTransaction : BaseTransaction
{
    [Inject] readonly LibQuestItems libQuestItems = null!;

    int questId;

    public static NavigateToQuestTransaction Create(int questId) => new() { questId = questId };

    protected internal override bool IsValid() => questId > 0;

    protected override void ClassSpecificExecute()
    {
        if (libQuestItems[questId] is not { } quest)
            Log.Error($"NavigateToQuestTransaction, no lib item for questId:{questId}");
        else if (quest.Tasks is [{ EndRequirement: { IsEmpty: false } firstGoal }, ..])
            foreach (var _ in quest.Tasks)
                AddVisualAction(new AutoNavigateActionData(firstGoal));
    }

    protected override void RegisterParams() => LogInfo(("questId", questId));
}
