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
        if ((long)Time.UnscaledNow == lastTime)
            return;
        lastTime = (long)Time.UnscaledNow;
        // The schedule and the clock are both UTC.
        var left = instance.StartDate.AddHours(instance.Duration) - device.GetUtcNow().UtcDateTime;
        if (left < TimeSpan.Zero)
            left = TimeSpan.Zero;
        Object.GetBelow<Label>()!.Text = left.TotalDays >= 1 ? localization.TranslateFormat("EVENT_TIME", left.Days, left.Hours) : $"{left:hh\\:mm\\:ss}";
        if (left > TimeSpan.Zero || expireTriggered)
            return;
        expireTriggered = true;
        OnExpire.Tell();
    }
}
