using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Routines;

/// Steps all routines of a running game, oldest first.
public sealed class RoutineRunner
{
    readonly GameTime time;
    readonly List<Routine> routines = [];

    internal RoutineRunner(GameTime time) => this.time = time;

    public Routine Run(IEnumerator<Wait> steps, Component? owner = null)
    {
        var routine = new Routine(steps, owner, time);
        routine.Step();
        if (routine.IsRunning)
            routines.Add(routine);
        return routine;
    }

    internal void Update() => Step(endOfFrame: false);
    internal void EndFrame() => Step(endOfFrame: true);

    internal void StopAll(Component owner)
    {
        for (var i = 0; i < routines.Count; i++)
            if (routines[i].Owner == owner)
                routines[i].Stop();
    }

    void Step(bool endOfFrame)
    {
        // Those started meanwhile have had their first part already.
        var count = routines.Count;
        for (var i = 0; i < count; i++)
        {
            var routine = routines[i];
            if (!routine.IsRunning || routine.WaitsForEndOfFrame != endOfFrame)
                continue;
            bool due;
            try { due = routine.IsDue(); }
            catch (Exception failure)
            {
                routine.Fail(failure);
                continue;
            }
            if (due)
                routine.Step();
        }
        routines.RemoveAll(static r => !r.IsRunning);
    }
}
