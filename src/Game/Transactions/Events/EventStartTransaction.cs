/*
 * Enters an event's instance, with the Cap of its start step, and then its type into the events
 * model.
 */
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// The player joins a timed event.
public sealed class EventStartTransaction : EventTransactionBase
{
    public static EventStartTransaction Create(int instanceId) => new() { InstanceId = instanceId };

    /// <summary>
    /// Turns the base class's check round: the instance must not be in the save yet, so joining
    /// twice is refused.
    /// </summary>
    protected internal override bool IsValid() => Type != null && !eventsModel.ContainsInstanceInSave(InstanceId);

    protected override void ClassSpecificExecute()
    {
        eventsModel.WriteInstance(InstanceId, EventsUtil.GetStartStep(Type!, eventSteps).Cap);
        eventsModel.WriteType(Type!.Id);
    }
}
