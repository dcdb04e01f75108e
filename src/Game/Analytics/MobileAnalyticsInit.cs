/*
 * Runs the outside service's check as a routine once the component has started, then sets Inited
 * and raises OnInited. MobileAnalyticsTarget holds its events back until then. When the check
 * fails neither happens, and those events stay on its stack.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Analytics;

/// Waits until the service outside can be told something.
public sealed class MobileAnalyticsInit(IMobileAnalyticsService service) : Component
{
    [Inject] readonly AttributionBridge attribution = null!;

    public IMobileAnalyticsService Service => service;
    public bool Inited { get; private set; }

    /// Once.
    public event Action? OnInited;

    /// The player's number at the game's server, once it has given one.
    public void SetUserId(string userId)
    {
        service.SetUserId(userId);
        attribution.Uid = userId;
    }

    protected override void Started() => Run(Init());

    IEnumerator<Wait> Init()
    {
        var check = service.CheckAndFixDependencies();
        yield return Wait.Until(() => check.IsCompleted);
        if (check is not { IsCompletedSuccessfully: true, Result: "" })
        {
            Log.Error($"[Analytics] The service can't be told anything: {check.Exception?.GetBaseException().Message ?? check.Result}");
            yield break;
        }
        // Must be set before OnInited is raised: SendPending goes through SendEvent, which would
        // otherwise push each popped event back, and its loop would not end.
        Inited = true;
        OnInited.Tell();
    }
}
