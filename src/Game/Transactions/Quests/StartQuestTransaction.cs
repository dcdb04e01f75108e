using Cloudlift.Engine.Injection;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

public readonly record struct StartQuestParams(bool UseNavigate, bool FirstQuestForEpisode);

/// Makes a quest active and begins its tasks.
public sealed class StartQuestTransaction : BaseTransaction
{
    [Inject] readonly IQuestControllerInternal questController = null!;

    int questId;

    public static StartQuestTransaction Create(int questId, StartQuestParams how) => new() { questId = questId };

    protected internal override bool IsValid() => questId > 0;

    // The tasks' start actions come here. A task that is met already is completed by the quest controller's own look.
    protected internal override void ClassSpecificExecute() => questController.OnQuestStart(questId);
}
