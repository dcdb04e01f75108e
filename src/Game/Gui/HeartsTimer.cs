using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Gui;

/// Tells how long something still takes that comes by itself, such as the next heart. It asks for the time left in every frame
/// and counts nothing itself: a player's wait goes on while the game is minimised, the computer sleeps, or its clock is set.
/// <param name="secondsLeft">negative when it has come</param>
public sealed class HeartsTimer(Func<long> secondsLeft) : Component, IUpdated
{
    bool isRunning;
    long told;

    public event Action? OnTimerFinished;

    /// At the start, and whenever another second has gone.
    public event Action<TimeSpan>? OnUpdateTimerValue;

    public void StartTimer()
    {
        isRunning = true;
        told = -1;
        Follow();
    }

    public void StopTimer() => isRunning = false;

    void IUpdated.Update()
    {
        if (!isRunning || Follow() >= 0 || !isRunning)
            return;
        isRunning = false; // whoever hears of the end may start it again
        OnTimerFinished?.Invoke();
    }

    long Follow()
    {
        var left = secondsLeft();
        // The question may have been enough for somebody to hear that it has come, and to stop the timer.
        if (isRunning && left >= 0 && left != told)
        {
            told = left;
            OnUpdateTimerValue?.Invoke(TimeSpan.FromSeconds(left));
        }
        return left;
    }
}
