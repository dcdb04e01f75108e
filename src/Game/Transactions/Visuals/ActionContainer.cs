using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// What transactions have done and the map hasn't played yet, in the order in which to play it.
public interface IActionContainer
{
    /// Something was added. Raised in the middle of the transaction that did it.
    event Action? OnDataUpdated;

    bool HasData { get; }

    /// The step that plays is cut short, and the following ones are played at once, until the marker has been taken.
    bool IsSkipActive { get; }

    bool QueueHaveTouchBlockers { get; }

    /// Instant: whatever still waits is skipped first.
    void AddVisualData(IReadOnlyCollection<ActionDataBase> actions, bool instant);
    void AddVisualData(ActionDataBase action, bool instant);

    /// Takes the next one out; none when all have been played.
    ActionDataBase? GetActionData();

    /// Looks for the first of a kind and leaves it where it is.
    bool TryGetActionData(VisualActionType type, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out ActionDataBase? action);
}

public sealed class ActionContainer : BaseModel, IActionContainer
{
    /// What is added together is played in this order; everything else comes first.
    static readonly Dictionary<VisualActionType, int> actionOrder = new()
    {
        [VisualActionType.QuestAutoNavigate] = 2,
        [VisualActionType.QuestPanelAutoNavigate] = 3,
        [VisualActionType.ShowRoute] = 4,
        [VisualActionType.ShowQuestRoute] = 4,
        [VisualActionType.ShowPointRoute] = 4,
        [VisualActionType.NavigateToPlayer] = 5,
    };

    readonly Queue<ActionDataBase> actionDataQueue = [];

    int skipRefCount; // markers in the queue

    public event Action? OnDataUpdated;

    public bool HasData => actionDataQueue.Count > 0;
    public bool IsSkipActive => skipRefCount > 0;

    public bool QueueHaveTouchBlockers
    {
        get
        {
            foreach (var action in actionDataQueue)
                if (action.BlocksTouch)
                    return true;
            return false;
        }
    }

    public void AddVisualData(ActionDataBase action, bool instant) => AddVisualData([action], instant);

    public void AddVisualData(IReadOnlyCollection<ActionDataBase> actions, bool instant)
    {
        if (actions.Count == 0)
            return;
        if (instant)
        {
            skipRefCount++;
            actionDataQueue.Enqueue(new SkipStopActionData());
        }
        foreach (var action in actions.OrderBy(action => actionOrder.GetValueOrDefault(action.Type)))
            actionDataQueue.Enqueue(action);
        OnDataUpdated.Tell();
    }

    public ActionDataBase? GetActionData()
    {
        if (!actionDataQueue.TryDequeue(out var next))
            Log.Error("Incorrect operation on Empty Action Queue");
        if (next is SkipStopActionData)
            skipRefCount--;
        return next;
    }

    public bool TryGetActionData(VisualActionType type, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out ActionDataBase? action)
    {
        action = actionDataQueue.FirstOrDefault(queued => queued.Type == type);
        return action != null;
    }
}
