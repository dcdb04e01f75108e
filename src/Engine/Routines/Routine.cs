using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Routines;

/// Steps spread over frames. The first part runs inside the call that starts it.
public sealed class Routine
{
    readonly Stack<IEnumerator<Wait>> steps = new();
    readonly GameTime time;
    Wait wait;
    double wakeAt;
    int steppedIn;
    bool isStepping;

    internal Routine(IEnumerator<Wait> first, Component? owner, GameTime time)
    {
        steps.Push(first);
        Owner = owner;
        this.time = time;
    }

    public bool IsRunning { get; private set; } = true;

    internal Component? Owner { get; }
    internal bool WaitsForEndOfFrame => wait.What == Wait.Kind.EndOfFrame;

    /// Also from within its own steps: then it ends with the part that is running.
    public void Stop()
    {
        IsRunning = false;
        if (!isStepping)
            CleanUp();
    }

    internal bool IsDue() => wait.What switch
    {
        Wait.Kind.Seconds => time.Now >= wakeAt,
        Wait.Kind.RealSeconds => time.UnscaledNow >= wakeAt,
        Wait.Kind.Until => ((Func<bool>)wait.Subject!)(),
        Wait.Kind.While => !((Func<bool>)wait.Subject!)(),
        Wait.Kind.Routine => !((Routine)wait.Subject!).IsRunning,
        Wait.Kind.Frame => time.Frame > steppedIn, // what began earlier in this frame has had its part of it
        _ => true,
    };

    internal void Step()
    {
        (isStepping, steppedIn) = (true, time.Frame);
        try
        {
            while (IsRunning && steps.TryPeek(out var current))
            {
                if (!current.MoveNext())
                {
                    steps.Pop().Dispose();
                    continue;
                }
                wait = current.Current;
                if (wait.What == Wait.Kind.Steps)
                {
                    steps.Push((IEnumerator<Wait>)wait.Subject!);
                    continue;
                }
                wakeAt = (wait.What == Wait.Kind.Seconds ? time.Now : time.UnscaledNow) + wait.Duration;
                return;
            }
            IsRunning = false;
        }
        catch (Exception failure)
        {
            Fail(failure);
        }
        finally
        {
            isStepping = false;
            if (!IsRunning)
                CleanUp();
        }
    }

    internal void Fail(Exception failure)
    {
        Log.Exception($"Routine of {Owner?.ToString() ?? "the game"}", failure);
        Stop();
    }

    /// Steps that were left in the middle do what stands in their `finally`, the innermost first.
    void CleanUp()
    {
        while (steps.TryPop(out var open))
            try { open.Dispose(); }
            catch (Exception failure) { Log.Exception($"Routine of {Owner?.ToString() ?? "the game"}", failure); }
    }
}
