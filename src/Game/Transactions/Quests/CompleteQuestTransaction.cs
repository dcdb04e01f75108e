using Cloudlift.Engine.Injection;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

public sealed class CompleteQuestTransaction : BaseTransaction
{
    [Inject] readonly IQuestControllerInternal questController = null!;

    int questId;

    public static CompleteQuestTransaction Create(int questId) => new() { questId = questId };

    protected internal override bool IsValid() => questId > 0;

    protected override void ClassSpecificExecute()
    {
        AddVisualAction(new CompleteQuestActionData(questId));
        questController.OnQuestCompleted(questId);
    }

    protected override void RegisterParams() => LogInfo(("questId", questId));
}
