using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Analytics;

/// Measures how long the game is before the player's eyes and how long behind other windows, and reports it when it ends.
/// Both are noted at every change, so that the next start can still report them for a game that was killed.
public sealed class GameLifetimeHandler : Component
{
    [Inject] readonly IAnalyticsController analytic = null!;
    [Inject] readonly IPlayerSettings settings = null!;
    [Inject] readonly Preferences preferences = null!;
    [Inject] readonly TimeProvider device = null!;

    long Now => device.GetUtcNow().ToUnixTimeMilliseconds();

    protected override void Started()
    {
        if (settings.ForegroundTimeStart > 0 || settings.BackgroundTimeStart > 0)
        {
            // Nobody knows how long it lived on after its last change.
            (settings.ForegroundTimeStart, settings.BackgroundTimeStart) = (0, 0);
            Quit();
        }
        analytic.OnApplicationStart();
        (settings.fgTimeMilisec, settings.bgTimeMilisec) = (0, 0);
        (settings.ForegroundTimeStart, settings.BackgroundTimeStart) = (Now, 0);
        Stage.FocusChanged += ChangeFocus;
        Stage.Quitting += Quit;
    }

    void ChangeFocus(bool hasFocus)
    {
        AddSpentTime();
        (settings.ForegroundTimeStart, settings.BackgroundTimeStart) = hasFocus ? (Now, 0L) : (0L, Now);
        preferences.Save();
    }

    void Quit()
    {
        AddSpentTime();
        (settings.ForegroundTimeStart, settings.BackgroundTimeStart) = (0, 0);
        if (settings.fgTimeMilisec > 0 || settings.bgTimeMilisec > 0)
            analytic.OnApplicationExit(LifetimeTimers.FromMilliseconds(settings.fgTimeMilisec, settings.bgTimeMilisec));
        preferences.Save();
    }

    /// A clock that was set back meanwhile takes nothing away.
    void AddSpentTime()
    {
        if (settings.BackgroundTimeStart > 0)
            settings.bgTimeMilisec += Math.Max(0, Now - settings.BackgroundTimeStart);
        if (settings.ForegroundTimeStart > 0)
            settings.fgTimeMilisec += Math.Max(0, Now - settings.ForegroundTimeStart);
    }
}
