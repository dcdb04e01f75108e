using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// Makes a quest active and begins its tasks.
public sealed class StartQuestTransaction : BaseTransaction
{
    const int VeryFirstQuest = 1;

    [Inject] readonly IQuestControllerInternal questController = null!;
    [Inject] readonly ITransactionController transactionController = null!;
    [Inject] readonly LibQuestItems libQuestItems = null!;

    int questId;
    bool isFirstOfEpisode;

    public static StartQuestTransaction Create(int questId, bool isFirstOfEpisode) => new() { questId = questId, isFirstOfEpisode = isFirstOfEpisode };

    protected internal override bool IsValid() => questId > 0;

    protected override void ClassSpecificExecute()
    {
        if (questId == VeryFirstQuest)
            AddVisualAction(new CompleteQuestActionData(CompleteQuestActionData.BeforeFirst));
        questController.OnQuestStart(questId);
        if (libQuestItems[questId] is not { } quest)
        {
            Log.Error($"StartQuestTransaction, no lib item for questId:{questId}");
            return;
        }

        questController.EnableCheckQuests(false);
        try
        {
            // A quest that didn't start because of a mistake in its first scene would end the story for good.
            foreach (var task in quest.Tasks)
                transactionController.TryTransaction(StartTaskTransaction.Create(questId, task.Id), $"quest {questId}");
            if (isFirstOfEpisode)
                transactionController.StartVisualTransaction(new ResetFirstQuestActionData());
        }
        finally
        {
            questController.EnableCheckQuests(true); // completes the tasks that are met already
        }
    }

    protected override void RegisterParams() => LogInfo(("questId", questId));
}
