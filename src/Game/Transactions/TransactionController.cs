using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Transactions;

/// Runs transactions: the only way to change the player's state.
public interface ITransactionController
{
    /// Runs it now, with all that it starts itself. An invalid one does nothing and says nothing.
    /// When it throws, everything it has changed is taken back first, here and on disk; whoever started it may go on.
    void StartTransaction(BaseTransaction transaction);

    /// The same for what its starter can do without: when it throws, that is logged, and the starter goes on.
    /// The log names what it was about, such as "quest 7".
    void TryTransaction(BaseTransaction transaction, string about);

    /// Changes nothing, but gives the map something to play.
    void StartVisualTransaction(ActionDataBase action);
}

/// The outermost transaction holds the save database open, so that it becomes durable as a whole, together with its
/// command for the server. Whatever is started meanwhile belongs to it, also by those who hear of a change.
public sealed class TransactionController(Storage storage) : BaseModel, ITransactionController
{
    [Inject] readonly Container container = null!;
    [Inject] readonly IActionContainer actionContainer = null!;
    [Inject] readonly ICommandStorage commandStorage = null!;
    [Inject] readonly IPayable payable = null!;
    [Inject] readonly IMission mission = null!;

    readonly InfoCollector infoCollector = new();
    readonly Stack<BaseTransaction> running = [];

    public void StartVisualTransaction(ActionDataBase action) => StartTransaction(new PureTransaction(action));

    public void TryTransaction(BaseTransaction transaction, string about)
    {
        try
        {
            StartTransaction(transaction);
        }
        catch (Exception failure)
        {
            Log.Exception($"[Transaction] {transaction.TransactionName} of {about}", failure);
        }
    }

    public void StartTransaction(BaseTransaction transaction)
    {
        container.Inject(transaction);
        transaction.OnBind();
        transaction.InitVisualActions(infoCollector, storage.Undo, running.TryPeek(out var parent) ? parent : null);
        if (!transaction.IsValid())
            return;
        if (parent == null)
            RunOutermost(transaction);
        else
            Run(transaction, command: null);
    }

    void RunOutermost(BaseTransaction transaction)
    {
        storage.StartTransaction(TransactionSource.Transaction);
        storage.Undo.Begin();
        try
        {
            var hash = InventoryHash.CalculateHash(payable.Inventory.Each, mission.MissionId);
            Run(transaction, transaction.CreateCommand(hash));
        }
        finally
        {
            storage.Undo.End();
            storage.CloseTransaction(TransactionSource.Transaction);
            infoCollector.DebugLog();
        }
    }

    void Run(BaseTransaction transaction, ICommand? command)
    {
        var before = storage.Undo.Now;
        running.Push(transaction);
        try
        {
            transaction.Execute(actionContainer);
            if (command != null)
                commandStorage.AddCommand(command);
        }
        catch
        {
            running.Pop(); // who hears of it may start something else
            transaction.WithdrawVisualActions();
            storage.Undo.TakeBack(before);
            throw;
        }
        running.Pop();
    }
}
