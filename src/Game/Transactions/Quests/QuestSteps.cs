using Cloudlift.Engine.Injection;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

public sealed class QuestSteps : BaseModel, IQuestSteps
{
    [Inject] readonly ITransactionController transactionController = null!;

    public void Start(int questId, bool isFirstOfEpisode) => Run(questId, StartQuestTransaction.Create(questId, isFirstOfEpisode));
    public void Complete(int questId) => Run(questId, CompleteQuestTransaction.Create(questId));
    public void CompleteTask(int questId, int taskId) => Run(questId, CompleteTaskTransaction.Create(questId, taskId));
    public void Navigate(int questId) => Run(questId, NavigateToQuestTransaction.Create(questId));

    void Run(int questId, BaseTransaction transaction) => transactionController.TryTransaction(transaction, $"quest {questId}");
}
