using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// Does what the design has planned for the end of a task.
public sealed class CompleteTaskTransaction : BaseTransaction
{
    [Inject] readonly IQuestControllerInternal questController = null!;
    [Inject] readonly IExternalCmdController externalCmdController = null!;
    [Inject] readonly ITransactionController transactionController = null!;
    [Inject] readonly LibQuestItems libQuestItems = null!;

    int questId;
    int taskId;

    public static CompleteTaskTransaction Create(int questId, int taskId) => new() { questId = questId, taskId = taskId };

    protected internal override bool IsValid() => questId >= 1 && taskId > 0;

    protected override void ClassSpecificExecute()
    {
        questController.EnableCheckQuests(false);
        try
        {
            if (libQuestItems.GetTaskInfo(questId, taskId) is { } task)
                externalCmdController.CreateTransactions(task.EndActions, taskId, MapItemType.QuestItem, silence: false);
            else
                Log.Error($"CompleteTaskTransaction, no lib item for taskId:{taskId}");
        }
        finally
        {
            questController.EnableCheckQuests(true);
        }
        transactionController.StartVisualTransaction(new QuestPanelActionData());
    }

    protected override void RegisterParams() => LogInfo(("questId", questId), ("taskId", taskId));
}
