/*
 * Passes each call on to the targets, in the order in which the constructor got them, by way of
 * Tell, which catches what a target throws. Initialize lets the container fill the targets'
 * injected fields. That has to come before the first event, as TidemarkAnalyticTarget reads such
 * fields when it sends.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Analytics;

/// Tells every target. One that fails is logged; the others and the game go on.
public sealed class AnalyticsController(params AnalyticTargetBase[] analytics) : Component, IAnalyticsController
{
    /// Again after another save has moved in, whose journal is another one.
    [Inject]
    void Initialize(Container container)
    {
        foreach (var target in analytics)
            container.Inject(target);
    }

    public void OnApplicationStart() => Tell(target => target.OnApplicationStart());
    public void OnApplicationExit(LifetimeTimers timers) => Tell(target => target.OnApplicationExit(timers));
    public void OnEnterExploration(int levelId) => Tell(target => target.OnEnterExploration(levelId));
    public void OnModelLoaded(ModelLoadedData data) => Tell(target => target.OnModelLoaded(data));
    public void OnResourceBuy(ResourceBuyData data) => Tell(target => target.OnResourceBuy(data));
    public void OnAttribution(AnalyticData data) => Tell(target => target.OnAttribution(data));
    public void OnConnectionStateChanged(bool isOnline) => Tell(target => target.OnConnectionStateChanged(isOnline));
    public void OnM3MovesBuy(M3MovesBuyData data) => Tell(target => target.OnM3MovesBuy(data));
    public void TutorialEvent<T>(T data) => Tell(target => target.TutorialEvent(data));
    public void TechEvent<T>(T data) => Tell(target => target.TechEvent(data));

    public long ExplorationEvent<T>(T data)
    {
        var latest = 0L;
        // A target that builds no event answers 0 and one that throws answers nothing, so neither
        // hides another's time stamp: answers of 0 and 5000 give 5000.
        Tell(target => latest = Math.Max(latest, target.ExplorationEvent(data)));
        return latest;
    }

    void Tell(Action<AnalyticTargetBase> tell)
    {
        // The try stands inside the loop, so a failure ends only that target's turn.
        foreach (var target in analytics)
            try { tell(target); }
            catch (Exception failure) { Log.Exception($"[Analytics] {target.GetType().Name}", failure); }
    }
}
