using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// A won match-3 level leads a timed event on by one, up to the top of its last step.
public sealed class EventM3WinstreakWinTransaction : EventTransactionBase
{
    ProgressInfo progressInfo = null!;

    public static EventM3WinstreakWinTransaction Create(int instanceId) => new() { InstanceId = instanceId };

    protected override void ClassSpecificExecute()
    {
        var (typeId, before) = (Type!.Id, eventsModel.ReadLogicProgress(InstanceId));
        var after = Math.Min(before + 1, eventSteps.GetSteps(typeId)[^1].Cap);
        progressInfo = new(eventsModel.GetStepByProgress(typeId, before), eventsModel.GetStepByProgress(typeId, after), before, after);
        eventsModel.WriteProgress(InstanceId, after);
        eventsModel.SetWinResult(progressInfo);
    }

    protected override void RegisterParams() => LogInfo(("event", InstanceId), ("progress", progressInfo));
}
