/*
 * Turns actions of the design into transactions and starts them in the order of the list. Each is
 * made only after the one before was started; one that can't be made is skipped, and the loop goes
 * on with the next.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

public sealed class ExternalCmdController : BaseModel, IExternalCmdController
{
    [Inject] readonly ITransactionController transactionController = null!;

    public void CreateTransactions(IReadOnlyList<StateAction> actions, object? context, MapItemType type, bool silence)
    {
        foreach (var action in actions)
            if (ConvertToTransaction(action, context, type) is { } transaction)
            {
                transaction.Silence = silence;
                transactionController.StartTransaction(transaction);
            }
    }

    static BaseTransaction? ConvertToTransaction(StateAction action, object? context, MapItemType type)
    {
        var name = action.Name;
        // A name known as it stands is kept; otherwise the type is added, so "nextState" with
        // QuestItem becomes "nextState_QuestItem".
        if (!TransactionsUtil.ContainsName(name))
            name = $"{name}_{type}";
        if (TransactionsUtil.ContainsName(name))
            return TransactionsUtil.CreateTransactionByName(name, action.Params, context);
        Log.Error($"ExternalCmdController: no cmd in config for {name} transaction.");
        return null;
    }
}
