using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Model;

/// Which scripted scenes have begun and ended.
public interface IActionsContainerModel
{
    /// 0 for one that never began.
    ActionsContainerStatus GetActionsContainerStatus(int id);

    /// From now on nothing is saved, until Complete was called as often as this.
    void Start(int id);
    void Complete(int id);

    /// Begun in this run and not ended; one may stand twice.
    IReadOnlyList<int> Running { get; }

    /// A scene that an earlier run of the game left in the middle; of several, the last.
    bool TryGetIncompleteActionsContainer(out int id);

    /// Some scene has begun and not ended, in this run or an earlier one.
    bool HasUnfinishedActionContainers { get; }
}

public sealed class ActionsContainerModel(Storage database) : BaseModel, IActionsContainerModel
{
    readonly ActionsContainerStorage storage = new(database);
    readonly List<int> running = [];

    public IReadOnlyList<int> Running => running;

    public override void Init() => storage.Fill();

    public ActionsContainerStatus GetActionsContainerStatus(int id) => storage.data.TryGetValue(id, out var status) ? status : 0;

    public void Start(int id)
    {
        Log.Info($"ActionsContainer start {id}");
        storage.data[id] = ActionsContainerStatus.Started;
        HoldSaving(id);
    }

    public void Complete(int id)
    {
        Log.Info($"ActionsContainer complete {id}");
        storage.data[id] = ActionsContainerStatus.Completed;
        LetSave(id);
    }

    void HoldSaving(int id)
    {
        running.Add(id);
        database.StartTransaction(TransactionSource.ActionContainer);
        database.Undo.Add(() => LetSave(id));
    }

    /// One that isn't running holds nothing: it must not let another scene be saved halfway.
    void LetSave(int id)
    {
        if (!running.Remove(id))
            return;
        database.CloseTransaction(TransactionSource.ActionContainer);
        database.Undo.Add(() => HoldSaving(id));
    }

    public bool TryGetIncompleteActionsContainer(out int id)
    {
        id = 0;
        foreach (var (container, status) in storage.data)
            if (status == ActionsContainerStatus.Started && !running.Contains(container))
                id = container;
        return id != 0;
    }

    public bool HasUnfinishedActionContainers
    {
        get
        {
            foreach (var (_, status) in storage.data)
                if (status == ActionsContainerStatus.Started)
                    return true;
            return false;
        }
    }
}
