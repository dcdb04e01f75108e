using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// What transactions have done and the map hasn't played yet.
public interface IActionContainer
{
    event Action? OnDataUpdated;

    bool HasData { get; }

    void AddVisualData(ActionDataBase action, bool instant);

    /// The next one, taken out; none when all have been played.
    ActionDataBase? GetActionData();
}

public sealed class ActionContainer : BaseModel, IActionContainer
{
    readonly Queue<ActionDataBase> actionDataQueue = [];

    public event Action? OnDataUpdated;

    public bool HasData => actionDataQueue.Count > 0;

    public void AddVisualData(ActionDataBase action, bool instant)
    {
        actionDataQueue.Enqueue(action);
        OnDataUpdated?.Invoke();
    }

    public ActionDataBase? GetActionData() => actionDataQueue.TryDequeue(out var next) ? next : null;
}
