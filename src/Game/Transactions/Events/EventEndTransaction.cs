/*
 * Erases the event's instance from the events model, after the base class has checked that the
 * save contains it.
 */
namespace Cloudlift.Game.Transactions;

/// A timed event is over.
public sealed class EventEndTransaction : EventTransactionBase
{
    public static EventEndTransaction Create(int instanceId) => new() { InstanceId = instanceId };

    protected override void ClassSpecificExecute() => eventsModel.EraseInstance(InstanceId);
}
