/*
 * Registers itself as board.Views.Effects and plays what RunAnimation is given with animations
 * from the ObjectPool beside it. Running ones are listed with their end time; Update gives back
 * those that are over and then retries the waiting ones, in that order, so that a freed animation
 * can serve again in the same frame.
 */
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// Plays the explosions and hits that the board reports. One that finds no free picture waits for the next frame.
public sealed class Match3AnimationController : Component, IEffectViews, IUpdated
{
    [Inject] readonly Board board = null!;
    [Inject] readonly Container container = null!;

    readonly Queue<AnimationData> waitingQueue = [];
    readonly List<(IPoolAnimation Animation, double End)> running = [];
    ObjectPool pool = null!;

    public Match3AnimationContext Context { get; private set; } = null!;

    protected override void Created()
    {
        Context = container.Create<Match3AnimationContext>();
        pool = Object.Need<ObjectPool>();
        board.Views.Effects = this;
        board.LifeTime.OnMainLoopStart += PrepareHits;
    }

    /// Hits on what the level holds: before the first move there is time for them.
    void PrepareHits()
    {
        foreach (var (id, start) in M3AnimationHelper.StartParams)
            if (!start.Mandatory && pool.HasAnimation(id) && board.ItemTypes.HasComponent(id.AnimationType))
                for (var i = 0; i < start.StartCount; i++)
                    pool.EnqueueObjectCreation(id);
    }

    public void RunAnimation(in AnimationData data) => StartAnimation(data);

    public void Update()
    {
        // Goes backwards, because removing an entry shifts those behind it.
        for (var i = running.Count - 1; i >= 0; i--)
            if (running[i].End <= Time.Now)
            {
                pool.Release(running[i].Animation);
                running.RemoveAt(i);
            }
        // The count is taken once: what still finds no animation joins the queue again, and a loop
        // until it is empty would not end.
        for (var waiting = waitingQueue.Count; waiting > 0; waiting--)
            StartAnimation(waitingQueue.Dequeue());
    }

    void StartAnimation(in AnimationData data)
    {
        // An id that the pool does not know is dropped, as waiting would not help it.
        if (!pool.HasAnimation(data.Id))
            return;
        if (pool.Get(data.Id, data.StartPosition) is { } animation)
        {
            animation.Run(Context);
            running.Add((animation, Time.Now + animation.AnimationLength));
        }
        else
            waitingQueue.Enqueue(data);
    }
}
