using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Engine.Entities;

/// One step of a world's frame. It declares its queries in <see cref="Created"/>, and runs only while
/// each required query finds something; with none required, while any of its queries does; without any query, always.
public abstract class EntitySystem
{
    readonly List<Query> required = [];
    readonly List<Query> others = [];
    bool created, running;

    public World World { get; private set; } = null!;

    /// Switched off by hand, whatever its queries find.
    public bool Enabled { get; set; } = true;

    /// Changes that are applied as soon as this update returns, before the next system runs.
    protected Changes AfterUpdate { get; private set; } = null!;

    protected virtual void Created() { }

    /// The first update after a frame in which the system did not run.
    protected virtual void StartedRunning() { }

    protected virtual void Update(float delta) { }
    protected virtual void Destroyed() { }

    /// A query without which there is nothing to do.
    protected Query Require(Match match) => Note(World.Query(match), required);
    protected Query Require<A>() => Require(Match.All<A>());
    protected Query Require<A, B>() => Require(Match.All<A, B>());
    protected Query Require<A, B, C>() => Require(Match.All<A, B, C>());
    protected Query Require<A, B, C, D>() => Require(Match.All<A, B, C, D>());

    /// A query that is looked at, but does not decide whether the system runs (unless it has no required one).
    protected Query Find(Match match) => Note(World.Query(match), others);
    protected Query Find<A>() => Find(Match.All<A>());
    protected Query Find<A, B>() => Find(Match.All<A, B>());
    protected Query Find<A, B, C>() => Find(Match.All<A, B, C>());
    protected Query Find<A, B, C, D>() => Find(Match.All<A, B, C, D>());

    public bool ShouldRun
    {
        get
        {
            if (!Enabled)
                return false;
            if (required.Count > 0)
            {
                for (var i = 0; i < required.Count; i++)
                    if (required[i].IsEmpty)
                        return false;
                return true;
            }
            for (var i = 0; i < others.Count; i++)
                if (!others[i].IsEmpty)
                    return true;
            return others.Count == 0;
        }
    }

    internal void Join(World world)
    {
        World = world;
        AfterUpdate = new Changes(world);
    }

    internal void RunCreated()
    {
        if (created)
            return;
        created = true;
        try { Created(); }
        catch (Exception failure) { Report(nameof(Created), failure); }
    }

    internal void Run(float delta)
    {
        if (!ShouldRun)
        {
            running = false;
            return;
        }
        try
        {
            if (!running)
            {
                running = true;
                StartedRunning();
            }
            Update(delta);
        }
        catch (Exception failure) { Report(nameof(Update), failure); }
        AfterUpdate.Apply();
    }

    internal void RunDestroyed()
    {
        try { Destroyed(); }
        catch (Exception failure) { Report(nameof(Destroyed), failure); }
    }

    void Report(string step, Exception failure) => Log.Exception($"[{World.Name}] {GetType().Name}.{step}", failure);

    static Query Note(Query query, List<Query> list)
    {
        if (!list.Contains(query))
            list.Add(query);
        return query;
    }
}
