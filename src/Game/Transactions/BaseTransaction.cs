using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Transactions;

/// One change of the player's state: made with its parameters, injected, checked, carried out as a whole, dropped.
public abstract class BaseTransaction
{
    IInfoCollector infoCollector = null!;
    BaseTransaction? parent;
    List<ActionDataBase> parentsVisualActions = null!; // takes this transaction's own records
    List<ActionDataBase> childrenVisualActions = null!; // takes those of the transactions it starts
    int visualActionsBefore;
    int idInParent;

    /// Adds nothing for the map to play. What it starts still does.
    public bool Silence { get; set; }

    public virtual string TransactionName => GetType().Name;

    /// To note how to undo what isn't undone by itself: the tables are.
    protected UndoLog Undo { get; private set; } = null!;

    /// After the injection: picks from the services what the parameters ask for.
    protected internal virtual void OnBind() { }

    /// Changes nothing. An invalid transaction does nothing and says nothing.
    protected internal abstract bool IsValid();

    protected abstract void ClassSpecificExecute();

    /// For the log: what it was about, and what came of it.
    protected virtual void RegisterParams() { }

    /// What the server hears, when nobody else has started this. Made before the change, with the hash of the state then.
    protected internal virtual ICommand? CreateCommand(string hash) => null;

    /// Keeps what its children give the map in a list of its own, to make something of it.
    protected virtual bool IsRoot => false;

    /// The last chance to change that list.
    protected virtual void OnBeforeSendingToDefaultContainer(List<ActionDataBase> visualActions) { }

    /// The IdInParent for what a transaction started by this one gives the map.
    protected virtual int OnChildInitVisualActions() => 0;

    /// Gives the map something to play, after everything that the whole tree of transactions has given it before.
    protected void AddVisualAction(ActionDataBase action)
    {
        if (Silence)
            return;
        action.Creator = TransactionName;
        action.IdInParent = idInParent;
        var actions = parentsVisualActions;
        if (action is TalkDialogActionData next && actions is [.., TalkDialogActionData last])
        {
            var before = last.DialogIds;
            last.DialogIds = [.. before, .. next.DialogIds];
            Undo.Add(() => last.DialogIds = before);
            return;
        }
        actions.Add(action);
    }

    protected void LogInfo(params ReadOnlySpan<(string Key, object? Value)> values)
    {
        foreach (var (key, value) in values)
            infoCollector.LogInfo(key, value);
    }

    internal void InitVisualActions(IInfoCollector collector, UndoLog undo, BaseTransaction? startedBy)
    {
        (infoCollector, Undo, parent) = (collector, undo, startedBy);
        childrenVisualActions = parent == null || IsRoot ? [] : parent.childrenVisualActions;
        parentsVisualActions = parent?.childrenVisualActions ?? childrenVisualActions;
        visualActionsBefore = parentsVisualActions.Count;
        idInParent = parent?.OnChildInitVisualActions() ?? 0;
    }

    /// Nothing of it has happened, so nothing of it is played.
    internal void WithdrawVisualActions() =>
        parentsVisualActions.RemoveRange(visualActionsBefore, parentsVisualActions.Count - visualActionsBefore);

    internal void Execute(IActionContainer actionContainer)
    {
        infoCollector.StartTransaction(TransactionName);
        try
        {
            ClassSpecificExecute();
            RegisterParams();
            if (parent != null && !IsRoot)
                return;
            OnBeforeSendingToDefaultContainer(childrenVisualActions);
            while (childrenVisualActions.Count > 0) // the map may begin at once, and start something that adds more
            {
                ActionDataBase[] next = [.. childrenVisualActions];
                childrenVisualActions.Clear();
                actionContainer.AddVisualData(next, instant: false);
            }
        }
        finally
        {
            infoCollector.EndTransaction();
        }
    }
}

/// Changes nothing, and gives the map one thing to play. Without any it is invalid.
public sealed class PureTransaction(ActionDataBase? actionData, string name = nameof(PureTransaction)) : BaseTransaction
{
    public override string TransactionName => name;

    protected internal override bool IsValid() => actionData != null;
    protected override void ClassSpecificExecute() => AddVisualAction(actionData!);
    protected override void RegisterParams() => LogInfo(("actionData", actionData!.Type));
}
