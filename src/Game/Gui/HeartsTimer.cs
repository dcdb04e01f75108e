using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Gui;

/// Counts down to something that comes by itself, such as the next heart: also while the game stands still.
public sealed class HeartsTimer : Component
{
    Routine? loop;
    double endTime;
    float cooldown;

    public event Action? OnTimerFinished;

    /// At the start, and whenever another second has gone.
    public event Action<TimeSpan>? OnUpdateTimerValue;

    public TimeSpan LeftTime => TimeSpan.FromSeconds(cooldown);

    /// A countdown that runs goes on with the new time.
    public void StartTimer(float seconds)
    {
        cooldown = seconds;
        endTime = Time.UnscaledNow + seconds;
        if (loop is not { IsRunning: true })
            loop = Run(Count());
    }

    public void StopTimer() => loop?.Stop();

    IEnumerator<Wait> Count()
    {
        for (var told = -1; cooldown >= 0;)
        {
            if (told != (int)cooldown)
                OnUpdateTimerValue?.Invoke(LeftTime);
            told = (int)cooldown;
            yield return Wait.RealSeconds(0.5f);
            cooldown = (float)(endTime - Time.UnscaledNow);
        }
        // Whoever hears of the end may start it again.
        loop = null;
        OnTimerFinished?.Invoke();
    }
}
