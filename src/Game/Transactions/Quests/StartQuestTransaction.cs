using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

public readonly record struct StartQuestParams(bool UseNavigate, bool FirstQuestForEpisode);

/// Makes a quest active and begins its tasks.
public sealed class StartQuestTransaction : BaseTransaction
{
    [Inject] readonly IQuestControllerInternal questController = null!;
    [Inject] readonly IExternalCmdController externalCmdController = null!;
    [Inject] readonly LibQuestItems libQuestItems = null!;

    int questId;

    public static StartQuestTransaction Create(int questId, StartQuestParams how) => new() { questId = questId };

    protected internal override bool IsValid() => questId > 0;

    protected internal override void ClassSpecificExecute()
    {
        questController.OnQuestStart(questId);
        questController.EnableCheckQuests(false);
        try
        {
            foreach (var task in libQuestItems[questId]?.Tasks ?? [])
                externalCmdController.CreateTransactions(task.StartActions, task.Id, MapItemType.QuestItem, silence: false);
        }
        finally
        {
            questController.EnableCheckQuests(true); // completes the tasks that are met already
        }
    }
}
