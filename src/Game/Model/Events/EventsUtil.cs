using Cloudlift.Game.Library;

namespace Cloudlift.Game.Model;

/// A change of progress in a timed event, and the steps before and after it.
public sealed record ProgressInfo(LibEventStep OldStep, LibEventStep NewStep, int OldProgress, int NewProgress);

public static class EventsUtil
{
    /// A lost level throws the progress back to the start.
    public static ProgressInfo GetLoseProgress(
        int instanceId, IEventsModel events, ILibEventTypes types, ILibEventSchedule schedule, ILibEventSteps steps)
    {
        var type = types.GetType(schedule.GetInstance(instanceId).TypeId);
        var progress = events.ReadLogicProgress(instanceId);
        var oldStep = events.GetStepByProgress(type.Id, progress);
        if (type.ProgressRules != ProgressRules.Winstrike)
            throw new InvalidOperationException($"[{nameof(EventsUtil)}.{nameof(GetLoseProgress)}] Unknown progress rule: {type.ProgressRules}");
        var newStep = GetStartStep(type, steps);
        return new(oldStep, newStep, progress, newStep.Cap);
    }

    /// Its cap is the progress of an instance that has just begun.
    public static LibEventStep GetStartStep(LibEventType type, ILibEventSteps steps)
    {
        foreach (var step in steps.GetSteps(type.Id))
            if (step.Index == type.StartStepIndex)
                return step;
        throw new KeyNotFoundException($"Event type {type.Id} has no step with the index {type.StartStepIndex}, where it should start");
    }
}
