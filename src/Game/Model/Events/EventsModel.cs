using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Model;

/// The timed events that the player takes part in, and how far they have come.
public interface IEventsModel
{
    List<int> GetAllInstances();
    bool ContainsInstanceInSave(int instanceId);

    /// What the player is shown: a level that the game was left in already counts as lost.
    int ReadVisualProgress(int instanceId);

    /// What is stored.
    int ReadLogicProgress(int instanceId);

    /// The step that a progress has reached.
    LibEventStep GetStepByProgress(int typeId, int progress);
    LibEventStep? GetStepByIndex(int typeId, int index);
    LibEventStep GetVisualStepForInstance(LibEventInstance instance);

    /// The last change of progress, for the windows after a level.
    ProgressInfo? GetWinResult();

    /// The player has played an event of this type before.
    bool ContainsType(int typeId);

    // For transactions only.

    /// The instance must be new.
    void WriteInstance(int instanceId, int progress);
    void EraseInstance(int instanceId);

    /// The instance must be there.
    void WriteProgress(int instanceId, int progress);
    void SetWinResult(ProgressInfo result);
    void WriteType(int typeId);
}

public sealed class EventsModel(Storage storage) : BaseModel, IEventsModel
{
    [Inject] readonly ILibEventSteps eventSteps = null!;
    [Inject] readonly ILibEventTypes eventTypes = null!;
    [Inject] readonly ILibEventSchedule eventInstances = null!;
    [Inject] readonly IGameStateModel gameState = null!;

    readonly EventsStorage instancesStorage = new(storage);
    readonly EventTypesStorage typesStorage = new(storage);

    ProgressInfo? winResult;

    public override void Init()
    {
        instancesStorage.Fill();
        typesStorage.Fill();
    }

    public List<int> GetAllInstances() => instancesStorage.GetAllInstances();
    public bool ContainsInstanceInSave(int instanceId) => instancesStorage.Contains(instanceId);

    public int ReadLogicProgress(int instanceId) => instancesStorage.ReadProgress(instanceId);

    public int ReadVisualProgress(int instanceId) => ContainsInstanceInSave(instanceId) && gameState.ReadIsInMatch3()
        ? EventsUtil.GetLoseProgress(instanceId, this, eventTypes, eventInstances, eventSteps).NewProgress
        : ReadLogicProgress(instanceId);

    public void WriteInstance(int instanceId, int progress) => instancesStorage.SetEvent(instanceId, progress);
    public void EraseInstance(int instanceId) => instancesStorage.EraseInstance(instanceId);
    public void WriteProgress(int instanceId, int progress) => instancesStorage.SetProgress(instanceId, progress);

    // Being within the range of a step means that the step below it has been reached.
    public LibEventStep GetStepByProgress(int typeId, int progress)
    {
        var steps = eventSteps.GetSteps(typeId);
        for (var i = 0; i < steps.Count; i++)
            if (steps[i].Floor <= progress && progress < steps[i].Cap)
                return i > 0 ? steps[i - 1] : throw new InvalidOperationException(
                    $"[{nameof(EventsModel)}.{nameof(GetStepByProgress)}] First step is invalid. Progress: {progress}. Step: {steps[i]}");
        return steps[^1];
    }

    public LibEventStep? GetStepByIndex(int typeId, int index)
    {
        foreach (var step in eventSteps.GetSteps(typeId))
            if (step.Index == index)
                return step;
        return null;
    }

    public LibEventStep GetVisualStepForInstance(LibEventInstance instance) => ContainsInstanceInSave(instance.Id)
        ? GetStepByProgress(instance.TypeId, ReadVisualProgress(instance.Id))
        : EventsUtil.GetStartStep(eventTypes.GetType(instance.TypeId), eventSteps);

    public void SetWinResult(ProgressInfo result) => winResult = result;
    public ProgressInfo? GetWinResult() => winResult;

    public bool ContainsType(int typeId) => typesStorage.Contains(typeId);
    public void WriteType(int typeId) => typesStorage.WriteType(typeId);
}
