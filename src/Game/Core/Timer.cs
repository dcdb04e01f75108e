using Cloudlift.Engine.Scene;

namespace Cloudlift.Game;

/// Which clock something runs by.
public enum TimeType
{
    /// Game time: stops when the game does.
    Scaled,
    Unscaled,
    /// Game time in whole steps of <see cref="GameTime.FixedStep"/>.
    Fixed,
}

public static class TimeHelper
{
    public static double GetTime(this GameTime time, TimeType timeType) => timeType switch
    {
        TimeType.Scaled => time.Now,
        TimeType.Unscaled => time.UnscaledNow,
        TimeType.Fixed => Math.Floor(time.Now / GameTime.FixedStep) * GameTime.FixedStep,
        _ => throw new ArgumentException(nameof(timeType)),
    };
}

/// A countdown. Its owner calls Update once a frame to hear of its end.
public sealed class Timer(GameTime time, TimeType timeType = TimeType.Scaled)
{
    double startTime;
    double pausedAt = double.NaN;

    /// Once for each start, when the time is over. A handler may start the timer again.
    public event Action? Complete;

    /// Seconds.
    public float Duration { get; set; }
    public bool Started { get; private set; }
    public TimeType TimeType => timeType;

    /// Moves on while the timer is paused, so that the elapsed time stands still.
    public double StartTime
    {
        get => double.IsNaN(pausedAt) ? startTime : startTime + (Now - pausedAt);
        set => startTime = value;
    }

    public float TimeElapsed => (float)(Now - StartTime);

    /// Negative once the time is over.
    public float TimeLeft => Duration - TimeElapsed;

    /// From 0 to 1.
    public float Progress => Duration == 0 ? 1 : Math.Min(1, TimeElapsed / Duration);

    public bool IsComplete => TimeLeft <= 0;

    double Now => time.GetTime(timeType);

    /// Does not end a pause.
    public void Start(float duration)
    {
        Duration = duration;
        startTime = Now;
        Started = true;
    }

    public void Stop() => Started = false;

    public void Pause()
    {
        if (Started)
            pausedAt = Now;
    }

    public void Unpause()
    {
        if (double.IsNaN(pausedAt))
            return;
        startTime += Now - pausedAt;
        pausedAt = double.NaN;
    }

    public void Update()
    {
        if (!Started || TimeLeft > 0)
            return;
        Started = false;
        Complete?.Invoke();
    }
}
