using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Model;

/// Which timed events are on.
public interface IEventSchedulerModel
{
    event Action<LibEventInstance[]>? OnActiveEventListUpdate;

    /// As of the last update, by id.
    IReadOnlyList<LibEventInstance> GetActiveEventsList();
    void UpdateActiveEventsList();
}

public sealed class EventSchedulerModel : BaseModel, IEventSchedulerModel
{
    [Inject] readonly ILibEventSchedule libSchedule = null!;
    [Inject] readonly ILibEventTypes libTypes = null!;
    [Inject] readonly IEventsModel eventsModel = null!;
    [Inject] readonly TimeProvider device = null!;

    readonly List<LibEventInstance> activeEvents = [];

    CommonRequirementChecker requirementChecker = null!;

    public event Action<LibEventInstance[]>? OnActiveEventListUpdate;

    [Inject] void Init(CommonCheckerFactory checkerFactory) => requirementChecker = checkerFactory.Create(VisitorFlags.All);

    public IReadOnlyList<LibEventInstance> GetActiveEventsList() => [.. activeEvents.OrderBy(instance => instance.Id)];

    public void UpdateActiveEventsList()
    {
        var now = device.GetUtcNow().UtcDateTime; // as the schedule is
        activeEvents.Clear();
        foreach (var instance in libSchedule)
            if (IsActive(instance, now))
                activeEvents.Add(instance);
        OnActiveEventListUpdate.Tell([.. activeEvents]);
    }

    bool IsActive(LibEventInstance instance, DateTime now)
    {
        if (now < instance.StartDate)
            return false;
        var left = instance.EndDate - now;
        if (left <= TimeSpan.Zero)
            return false;
        if (!libTypes.Contains(instance.TypeId))
        {
            Log.Error($"[{nameof(EventSchedulerModel)}.{nameof(UpdateActiveEventsList)}] Cannot find event type {instance.TypeId} for event {instance.Id}");
            return false;
        }
        var isTooLate = left.TotalHours <= instance.MinDuration;
        return (!isTooLate || eventsModel.ContainsType(instance.TypeId)) && libTypes.GetType(instance.TypeId).Requirements.Meets(requirementChecker);
    }
}
