using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// Changes the player's part in one run of a timed event. One that the design no longer knows stays as it is.
/// Started with TryTransaction: a mistake in an event must not cost the player the level that was won.
public abstract class EventTransactionBase : BaseTransaction
{
    [Inject] protected readonly IEventsModel eventsModel = null!;
    [Inject] protected readonly ILibEventTypes eventTypes = null!;
    [Inject] protected readonly ILibEventSteps eventSteps = null!;
    [Inject] protected readonly ILibEventSchedule eventInstances = null!;

    protected int InstanceId { get; init; }

    /// None when it can't take part.
    protected LibEventType? Type { get; private set; }

    protected internal override void OnBind()
    {
        if (!eventInstances.Contains(InstanceId))
            return;
        var typeId = eventInstances.GetInstance(InstanceId).TypeId;
        if (!eventTypes.Contains(typeId))
            Log.Error($"[{TransactionName}] Event {InstanceId} of unexisting type {typeId}");
        else if (!eventSteps.ContainsType(typeId))
            Log.Error($"[{TransactionName}] Event of type {typeId} doesn't contain steps");
        else
            Type = eventTypes.GetType(typeId);
    }

    protected internal override bool IsValid() => Type != null && eventsModel.ContainsInstanceInSave(InstanceId);

    protected override void RegisterParams() => LogInfo(("event", InstanceId), ("type", Type!.Id));
}
