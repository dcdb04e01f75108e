namespace Cloudlift.Game.Analytics;

/// Tells the service outside. What happens before that is ready waits, and is told newest first.
public sealed class MobileAnalyticsTarget : AnalyticTargetBase
{
    readonly MobileAnalyticsInit init;
    readonly Stack<AnalyticData> pendingEvents = [];

    public MobileAnalyticsTarget(MobileAnalyticsInit init)
    {
        this.init = init;
        init.OnInited += SendPending;
    }

    protected override void SendEvent(AnalyticData data)
    {
        if (init.Inited)
            init.Service.LogEvent(data.EventType, data.ToServiceParams());
        else
            pendingEvents.Push(data);
    }

    void SendPending()
    {
        while (pendingEvents.TryPop(out var data))
            SendEvent(data);
    }
}
