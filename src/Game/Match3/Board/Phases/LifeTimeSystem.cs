using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Leads the board through its phases: init -> visual start -> main loop, pause and back, end.
/// A request takes effect when this system runs next, before all others; of several requests the last one wins.
public sealed class LifeTimeSystem : BoardSystem
{
    static readonly ComponentType
        InitType = ComponentType.Of<LtInitComponent>(),
        VisualStartType = ComponentType.Of<LtVisualStartComponent>(),
        MainLoopType = ComponentType.Of<LtMainLoopComponent>(),
        PauseType = ComponentType.Of<LtPauseComponent>(),
        EndType = ComponentType.Of<LtEndComponent>();

    Query anyLifeTimeEntity = null!;
    ComponentType? queuedType;
    bool queueTrigger, isStartMainLoopEvent;

    /// The tag of the phase that holds now; null before the level is built.
    public ComponentType? Phase { get; private set; }

    /// A request waits that ends or interrupts the play.
    internal bool IsLeavingPlay => queueTrigger && queuedType != MainLoopType && Phase == MainLoopType;

    /// Once a level, when the board is built: the curtain may open.
    public event Action? OnMainLoopStart;

    /// At once when the level is left, whether or not the board is updated again.
    public event Action? OnDestroy;

    /// Begins the building of the level. Nothing runs before this.
    public void Init()
    {
        if (anyLifeTimeEntity.IsEmpty)
            World.Create(new LifeTimeComponent());
        Request(InitType);
    }

    public void InitVisualStart()
    {
        isStartMainLoopEvent |= queuedType == InitType;
        Request(VisualStartType);
    }

    public void Play()
    {
        isStartMainLoopEvent |= queuedType == InitType;
        Request(MainLoopType);
    }

    public void Pause() => Request(PauseType);

    public void Destroy()
    {
        OnDestroy?.Invoke();
        Request(EndType);
    }

    protected override void Created() => anyLifeTimeEntity = Require<LifeTimeComponent>();

    protected override void Update(float delta)
    {
        if (!queueTrigger)
            return;
        queueTrigger = false;
        World.Destroy(anyLifeTimeEntity);
        World.Add(World.Create(new LifeTimeComponent()), queuedType!);
        Phase = queuedType;
        if (!isStartMainLoopEvent)
            return;
        isStartMainLoopEvent = false;
        var listeners = OnMainLoopStart;
        OnMainLoopStart = null;
        listeners?.Invoke();
    }

    void Request(ComponentType phase)
    {
        if (queueTrigger)
            Log.Warning($"{World.Frame}. <b>{nameof(LifeTimeSystem)}</b>: queued override {phase.Name} ({queuedType!.Name})");
        queuedType = phase;
        queueTrigger = true;
    }
}
