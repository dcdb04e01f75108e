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
        Tell(secondsLeft());
    }

    public void StopTimer() => isRunning = false;

    void IUpdated.Update()
    {
        if (!isRunning)
            return;
        var left = secondsLeft();
        if (!isRunning)
            return; // the question was enough for somebody to hear that it has come
        Tell(left);
        if (left >= 0)
            return;
        isRunning = false; // whoever hears of the end may start it again
        OnTimerFinished?.Invoke();
    }

    void Tell(long left)
    {
        if (left < 0 || left == told)
            return;
        told = left;
        OnUpdateTimerValue?.Invoke(TimeSpan.FromSeconds(left));
    }
}
