using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;

namespace Cloudlift.Engine.Scene;

/// Called every frame while the component is on.
public interface IUpdated : ICallback { void Update(); }

/// Called every frame after all updates and animators. Who comes only then has it before the frame is drawn, too.
public interface ILateUpdated : ICallback { void LateUpdate(); }

/// Binds what a scene offers, before anything in the scene is injected.
public interface IInstaller : ICallback { void Install(Container container); }

/// Behaviour of a scene object. The callbacks run in this order:
/// (injection), Created, TurnedOn, Started before its first frame, updates, TurnedOff, Destroyed.
public abstract class Component
{
    bool enabled = true;
    List<Action>? undos;

    /// The object it sits on; set for good when it is added.
    public SceneObject Object { get; internal set; } = null!;

    public Stage Stage => Object.Stage ?? throw new InvalidOperationException($"{this} is not part of a running game yet");
    public GameTime Time => Stage.Time;

    /// False once it was destroyed. Whoever keeps a component over frames asks this before using it.
    public bool IsAlive => life != Life.Destroyed && Object is { IsAlive: true };

    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;
            enabled = value;
            Refresh();
        }
    }

    public bool IsOn => life == Life.On;

    /// Lower ones are created and updated earlier. Nearly everything is 0.
    protected internal virtual int Order => 0;

    /// Once, when the object is first active; injected members are there.
    protected virtual void Created() { }

    /// Each time the component and its object begin to be active.
    protected virtual void TurnedOn() { }

    /// Once, before its first frame, after everything that came with it was created.
    protected virtual void Started() { }

    protected virtual void TurnedOff() { }
    protected virtual void Destroyed() { }

    public T? Get<T>() where T : class => Object.Get<T>();

    /// Runs steps over frames; they end with this component, or when its object is switched off.
    public Routine Run(IEnumerator<Wait> steps) => Stage.Routines.Run(steps, this);

    /// Calls once, some game seconds from now.
    public Routine After(float seconds, Action action) => Run(Delayed(seconds, action));

    /// Undoes something once this component is gone, however that comes:
    ///     model.OnChanged += Show; WhenGone(() => model.OnChanged -= Show);
    public void WhenGone(Action undo)
    {
        if (life == Life.Destroyed)
            Guard(nameof(WhenGone), _ => undo());
        else
            (undos ??= []).Add(undo);
    }

    public void Destroy() => Stage.Destroy(this);

    public override string ToString() => Object is null ? GetType().Name : $"{Object.Path} ({GetType().Name})";

    static IEnumerator<Wait> Delayed(float seconds, Action action)
    {
        yield return Wait.Seconds(seconds);
        action();
    }

    // ---- Life, driven by the stage

    internal enum Life { New, Off, On, Destroyed }

    internal Life life;
    internal bool started, inFrames, hasRoutines;
    internal long Id;

    internal void RunCreated()
    {
        if (life != Life.New)
            return;
        life = Life.Off;
        Guard(nameof(Created), static c => c.Created());
    }

    /// Turns the component on or off, as its switch and its object now ask.
    internal void Refresh()
    {
        if (life is Life.New or Life.Destroyed || Object.Stage is not { } stage)
            return;
        var on = enabled && Object.ActiveInTree;
        if (on == (life == Life.On))
            return;
        life = on ? Life.On : Life.Off;
        if (on)
        {
            stage.Join(this);
            Guard(nameof(TurnedOn), static c => c.TurnedOn());
        }
        else
        {
            stage.Leave(this);
            Guard(nameof(TurnedOff), static c => c.TurnedOff());
        }
    }

    internal void RunStarted()
    {
        if (started || life != Life.On)
            return;
        started = true;
        Guard(nameof(Started), static c => c.Started());
    }

    internal void RunDestroyed()
    {
        if (life == Life.Destroyed)
            return;
        if (life == Life.On)
        {
            life = Life.Off;
            Object.Stage?.Leave(this);
            Guard(nameof(TurnedOff), static c => c.TurnedOff());
        }
        var wasCreated = life != Life.New;
        life = Life.Destroyed;
        if (wasCreated)
            Guard(nameof(Destroyed), static c => c.Destroyed());
        foreach (var undo in undos ?? [])
            Guard(nameof(WhenGone), _ => undo());
        undos = null;
    }

    /// Turned on and off again and again, as sources of sound are, it must cost nothing: so no delegate of its own.
    void Guard(string step, Action<Component> callback)
    {
        try { callback(this); }
        catch (Exception failure) { Log.Exception($"{this}.{step}", failure); }
    }
}
