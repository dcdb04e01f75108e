using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// A lost match-3 level throws a timed event back to its start.
public sealed class EventM3LooseTransaction : EventTransactionBase
{
    public static EventM3LooseTransaction Create(int instanceId) => new() { InstanceId = instanceId };

    protected override void ClassSpecificExecute()
    {
        var change = EventsUtil.GetLoseProgress(InstanceId, eventsModel, eventTypes, eventInstances, eventSteps);
        eventsModel.WriteProgress(InstanceId, change.NewProgress);
    }
}
