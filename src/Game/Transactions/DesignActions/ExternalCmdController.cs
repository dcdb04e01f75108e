using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// Carries out what the design tables say: actions by their names.
public interface IExternalCmdController
{
    /// One after the other; each finds the model as the one before has left it. A mistake in one is logged and costs only that one.
    /// The context is the id of the map object (ObjectId) or task (int) that the actions belong to, the type is that of the object.
    void CreateTransactions(IReadOnlyList<StateAction> actions, object? context, MapItemType type, bool silence);
}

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
        if (!TransactionsUtil.ContainsName(name))
            name = $"{name}_{type}";
        if (TransactionsUtil.ContainsName(name))
            return TransactionsUtil.CreateTransactionByName(name, action.Params, context);
        Log.Error($"ExternalCmdController: no cmd in config for {name} transaction.");
        return null;
    }
}
