using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Transactions;

/// Does what the design has planned for the beginning of a task, and shows the player where the quest leads.
public sealed class StartTaskTransaction : BaseTransaction
{
    [Inject] readonly IExternalCmdController externalCmdController = null!;
    [Inject] readonly ITransactionController transactionController = null!;
    [Inject] readonly LibQuestItems libQuestItems = null!;

    int questId;
    int taskId;

    public static StartTaskTransaction Create(int questId, int taskId) => new() { questId = questId, taskId = taskId };

    protected internal override bool IsValid() => questId >= 1 && taskId > 0;

    protected override void ClassSpecificExecute()
    {
        if (libQuestItems.GetTaskInfo(questId, taskId) is { } task)
            externalCmdController.CreateTransactions(task.StartActions, taskId, MapItemType.QuestItem, silence: false);
        else
            Log.Error($"StartTaskTransaction, no lib item for taskId:{taskId}");
        transactionController.StartVisualTransaction(new QuestPanelActionData());
        if (libQuestItems[questId] is { ShowInPanel: true, Tasks: [{ EndRequirement: { IsEmpty: false } firstGoal }, ..] })
            AddVisualAction(new AutoNavigateActionData(firstGoal));
    }

    protected override void RegisterParams() => LogInfo(("questId", questId), ("taskId", taskId));
}
