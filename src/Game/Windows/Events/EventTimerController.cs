using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Windows;

/// Counts down to the end of a timed event on the label below it.
public sealed class EventTimerController(LibEventInstance instance) : Component, IUpdated
{
    [Inject] readonly TimeProvider device = null!;
    [Inject] readonly ILocalization localization = null!;

    long lastTime = -1;
    bool expireTriggered;

    /// Once.
    public event Action? OnExpire;

    void IUpdated.Update()
    {
        // The schedule and the clock are both UTC. 0 only once it is over.
        var seconds = (long)Math.Ceiling(Math.Max(0, (instance.EndDate - device.GetUtcNow().UtcDateTime).TotalSeconds));
        if (seconds == lastTime)
            return;
        lastTime = seconds;
        var left = TimeSpan.FromSeconds(seconds);
        Object.GetBelow<Label>()!.Text = left.TotalDays >= 1 ? localization.TranslateFormat("EVENT_TIME", left.Days, left.Hours) : $"{left:hh\\:mm\\:ss}";
        if (left > TimeSpan.Zero || expireTriggered)
            return;
        expireTriggered = true;
        OnExpire.Tell();
    }
}
