using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Model;

/// Which scripted scenes have begun and ended.
public interface IActionsContainerModel
{
    /// 0 for one that never began.
    ActionsContainerStatus GetActionsContainerStatus(int id);
    void Start(int id);
    void Complete(int id);

    /// A scene that an earlier run of the game left in the middle; of several, the last.
    bool TryGetIncompleteActionsContainer(out int id);

    /// Some scene has begun and not ended, in this run or an earlier one.
    bool HasUnfinishedActionContainers { get; }
}

public sealed class ActionsContainerModel(Storage storage) : BaseModel, IActionsContainerModel
{
    readonly ActionsContainerStorage storage = new(storage);
    readonly HashSet<int> startedContainers = []; // in this run, and not ended since

    public override void Init() => storage.Fill();

    public ActionsContainerStatus GetActionsContainerStatus(int id) => storage.data.TryGetValue(id, out var status) ? status : 0;

    public void Start(int id)
    {
        Log.Info($"ActionsContainer start {id}");
        storage.data[id] = ActionsContainerStatus.Started;
        startedContainers.Add(id);
    }

    public void Complete(int id)
    {
        Log.Info($"ActionsContainer complete {id}");
        storage.data[id] = ActionsContainerStatus.Completed;
        startedContainers.Remove(id);
    }

    public bool TryGetIncompleteActionsContainer(out int id)
    {
        id = 0;
        foreach (var (container, status) in storage.data)
            if (status == ActionsContainerStatus.Started && !startedContainers.Contains(container))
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
