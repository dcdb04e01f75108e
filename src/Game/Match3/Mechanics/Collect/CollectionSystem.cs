/*
 * Takes an item from request to destruction by swapping components. CollectHandlerComponent counts
 * down to ReadyToCollectComponent, which is exchanged for CollectQueueComponent, which in turn
 * ends in DestroyOnNextUpdateComponent; DestructionMarkSystem and DestructionSystem take over from
 * there. Items with CollectCooldown leave this path and become free for new requests when it runs
 * out. Marked items that have an analytic id are also added to the counter entities, once each.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Collects what has been asked for: waits, lets the picture go, then marks the item for destruction.
/// It also counts what is collected, for the statistics.
public sealed class CollectionSystem : BoardSystem
{
    readonly Dictionary<int, int> idCount = [];
    Query requested = null!, unseen = null!, seen = null!, queued = null!, cooling = null!, uncounted = null!, counters = null!;
    float collectDuration, figureCollectDuration;

    protected override void Created()
    {
        RequireMainLoop();
        Require<CollectHandlerComponent>();
        // Shared base of the three queries below. It shuts out whatever is already queued, cooling
        // down or being destroyed, so no item enters the queue twice.
        var free = Match.Everything.None<DestructionComponent, DestroyOnNextUpdateComponent, CollectCooldown, CollectQueueComponent>();
        unseen = Find(free.And<ReadyToCollectComponent>().None<SeenItemComponent>());
        seen = Find(free.And<ReadyToCollectComponent, SeenItemComponent>());
        requested = Find(free.And<CollectHandlerComponent>().None<ReadyToCollectComponent>());
        queued = Find<CollectQueueComponent>();
        cooling = Find<CollectCooldown>();
        uncounted = Find(Match.All<AnalyticIdComponent, DestroyOnNextUpdateComponent>().None<AnalyticProcessedComponent>());
        counters = Find<AnalyticCollectComponent>();
    }

    protected internal override void ReadSettings()
    {
        collectDuration = Setting(M3Setting.CollectDuration);
        figureCollectDuration = Setting(M3Setting.CollectFigureDuration);
    }

    protected override void StartedRunning()
    {
        // Counters that exist already are kept, so starting again neither doubles nor resets them.
        if (counters.IsEmpty)
            foreach (var (type, id) in Board.Kinds.Counted())
                World.Add(World.Create(new AnalyticCollectComponent(id, 0)), type);
    }

    protected override void Update(float delta)
    {
        // Unseen items skip the wait, the view and the sounds. Both loops run before the one that
        // hands out ReadyToCollectComponent, so an item made ready there is queued in the next
        // update.
        foreach (var item in unseen)
            Queue(item, 0);
        foreach (var item in seen)
        {
            Queue(item, CollectDelay(item));
            Board.Views[item].OnCollect();
            if (World.Has<SimpleItemComponent>(item))
            {
                Sounds.Invoke(M3SoundEvent.CollectColor);
                if (Board.Kinds.Of((VisualTags)World.Get<SimpleItemComponent>(item).TagInt).Type is { } kind)
                    Sounds.DispatchEventByComponent(Board.Kinds, kind);
            }
        }
        // The time runs on during a swap and only the mark is held back. An obstacle whose delay
        // has run out meanwhile becomes ready on the first pass after SwipeToComponent is gone.
        foreach (var item in requested)
            if ((World.Get<CollectHandlerComponent>(item).Delta -= delta) <= 0 && !IsSwappedObstacle(item))
                World.Add<ReadyToCollectComponent>(item);
        // Tests before it subtracts, and zero is not yet over. With a delay of 0.5 and a delta of
        // 0.25 the value goes to 0.25, 0 and -0.25, and the fourth pass marks the item. Even a
        // delay of 0 takes two passes.
        foreach (var item in queued)
            if (World.Get<CollectQueueComponent>(item).BeforeCollect < 0)
            {
                World.Add<DestroyOnNextUpdateComponent>(item);
                World.Remove<CollectQueueComponent>(item);
            }
            else
                World.Get<CollectQueueComponent>(item).BeforeCollect -= delta;
        // It took a hit but stays, and may be hit and matched again.
        foreach (var item in cooling)
            if ((World.Get<CollectCooldown>(item).Delay -= delta) <= 0)
            {
                // AutoCollectSystem and DelayedCollectSystem pass over items that have this
                // component, so new requests can come only once it is off.
                World.Remove<CollectHandlerComponent>(item);
                World.Remove<CollectCooldown>(item);
                World.Remove<CollectedByRocket>(item);
                World.Add<ItemReadyForMatchingComponent>(item);
            }
        if (!uncounted.IsEmpty)
            Count();
    }

    /// A stone that is hit on its way loses its layer when it has arrived.
    bool IsSwappedObstacle(Entity item) => World.Has<SwipeToComponent>(item) && World.Has<LayerComponent>(item);

    void Queue(Entity item, float delay)
    {
        World.Remove<ReadyToCollectComponent>(item);
        World.Add(item, new CollectQueueComponent(delay));
    }

    float CollectDelay(Entity item)
    {
        // What was beneath it comes up at once.
        if (World.Has<LowLevelItemComponent>(item))
            return 0;
        // The items of a figure with a reward fly to the cell where it appears.
        return World.TryGet<FigureRootComponent>(item, out var root) && World.Has<ItemSource>(root.FieldItem)
            ? figureCollectDuration
            : collectDuration;
    }

    /// <summary>
    /// Sums up by id first, then adds each sum to the counter with that id: three items with id 2
    /// raise its Count by 3. AnalyticProcessedComponent keeps an item from being counted again, and
    /// is set even if no counter has its id.
    /// </summary>
    void Count()
    {
        idCount.Clear();
        foreach (var item in uncounted)
        {
            var id = World.Get<AnalyticIdComponent>(item).Id;
            idCount[id] = idCount.GetValueOrDefault(id) + 1;
            World.Add<AnalyticProcessedComponent>(item);
        }
        foreach (var counter in counters)
            if (idCount.TryGetValue(World.Get<AnalyticCollectComponent>(counter).Id, out var count))
                World.Get<AnalyticCollectComponent>(counter).Count += count;
    }
}
