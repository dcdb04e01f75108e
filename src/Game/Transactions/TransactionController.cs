using Cloudlift.Engine.Injection;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// Runs transactions: the only way to change the player's state.
public interface ITransactionController
{
    /// Runs it now, with all that it starts itself. An invalid one does nothing and says nothing.
    void StartTransaction(BaseTransaction transaction);

    /// Changes nothing, but gives the map something to play.
    void StartVisualTransaction(ActionDataBase action);
}

public sealed class TransactionController : BaseModel, ITransactionController
{
    [Inject] readonly Container container = null!;
    [Inject] readonly IActionContainer actionContainer = null!;

    public void StartTransaction(BaseTransaction transaction)
    {
        container.Inject(transaction);
        if (transaction.IsValid())
            transaction.ClassSpecificExecute();
    }

    public void StartVisualTransaction(ActionDataBase action) => actionContainer.AddVisualData(action, instant: false);
}
