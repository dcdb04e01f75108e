/*
 * Starts routines and steps them on from two passes a frame, Update and EndFrame, which share one
 * list. Run does the first step at once and lists the routine only if it still runs afterwards.
 * Stopping leaves a routine in the list; the next pass skips it and takes it out at its end.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Routines;

/// Steps all routines of a running game, oldest first.
public sealed class RoutineRunner
{
    readonly GameTime time;
    readonly List<Routine> routines = [];

    internal RoutineRunner(GameTime time) => this.time = time;

    /// Nothing starts for an owner whose object is switched off or gone: nobody would ever end it.
    public Routine Run(IEnumerator<Wait> steps, Component? owner = null)
    {
        var routine = new Routine(steps, owner, time);
        if (owner is { IsAlive: false } or { Object.ActiveInTree: false })
        {
            Log.Warning($"[Routines] {owner} is {(owner.IsAlive ? "switched off" : "destroyed")}: its routine does not start");
            // Handed back already ended, so a routine that waits for this one does not hang.
            routine.Stop();
            return routine;
        }
        if (owner is not null)
            owner.hasRoutines = true;
        routine.Step();
        if (routine.IsRunning)
            routines.Add(routine);
        return routine;
    }

    internal void Update() => Step(endOfFrame: false);
    internal void EndFrame() => Step(endOfFrame: true);

    internal void StopAll(Component owner)
    {
        if (!owner.hasRoutines)
            return;
        owner.hasRoutines = false;
        // By index, since Stop may run a `finally` that starts another routine: a foreach would
        // throw once the list grew.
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
                // Until and While conditions throw here, outside the routine's own step; only that
                // routine ends.
                routine.Fail(failure);
                continue;
            }
            if (due)
                routine.Step();
        }
        routines.RemoveAll(static r => !r.IsRunning);
    }
}
