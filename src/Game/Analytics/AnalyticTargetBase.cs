/*
 * Turns what happens in the game into events for one receiver. CreateData makes an event and lets
 * AddServiceInformation add the common values; SendEvent, which a subclass supplies, delivers it.
 * Start, exit and the entering of a level are sent from here, while the other calls do nothing
 * until a subclass overrides them.
 */
using System.Globalization;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Analytics;

/// Somebody who wants events. On its own it hears only of the game's begin and end and of the levels of the map that are visited.
public abstract class AnalyticTargetBase : IAnalyticsController
{
    protected abstract void SendEvent(AnalyticData data);

    protected AnalyticData CreateData(string eventType)
    {
        var data = new AnalyticData(eventType);
        AddServiceInformation(data);
        return data;
    }

    /// <summary>
    /// Runs before the event's own values are added. AddParam throws on a name that is already
    /// there, so an event may not bring a "timestamp" or "platform" of its own unless an override
    /// leaves these out.
    /// </summary>
    protected virtual void AddServiceInformation(AnalyticData data) => data
        .AddParam("timestamp", DateTime.Now.ToString("G", CultureInfo.CurrentCulture))
        .AddParam("platform", Device.Platform);

    public void OnEnterExploration(int levelId) => SendEvent(CreateData("OnEnterExploration").AddParam("level_id", levelId));

    public void OnApplicationStart() => SendEvent(CreateData("OnApplicationStart"));
    public virtual void OnApplicationExit(LifetimeTimers timers) => SendEvent(CreateData("OnApplicationExit"));
    public virtual void OnModelLoaded(ModelLoadedData data) { }
    public virtual void OnResourceBuy(ResourceBuyData data) { }
    public virtual void OnAttribution(AnalyticData data) { }
    public virtual void OnConnectionStateChanged(bool isOnline) { }
    public virtual void OnM3MovesBuy(M3MovesBuyData data) { }
    public virtual long ExplorationEvent<T>(T data) => 0;
    public virtual void TutorialEvent<T>(T data) { }
    public virtual void TechEvent<T>(T data) { }
}
