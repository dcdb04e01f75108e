/*
 * Counts down the timers that DelayTransferSystem puts on places and turns those that are due into
 * CollectHandlerComponent requests, which CollectionSystem carries out. Release sorts the cells of
 * due places into collections that live for one update, and Update then finds the items by their
 * position.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Asks for what lies on a place to be collected when the place's timer has run out.
public sealed class DelayedCollectSystem : BoardSystem
{
    /// <summary>
    /// A released cell goes either here or into collectedByRocket, never both;
    /// emptyCollectPositions holds it in addition if its place is empty.
    /// </summary>
    readonly HashSet<Cell> collectPositions = [], emptyCollectPositions = [];
    /// With the way the rocket flies: true for up and down.
    readonly Dictionary<Cell, bool> collectedByRocket = [];
    Query timers = null!, midLevelItems = null!, items = null!;

    protected override void Created()
    {
        RequireMainLoop();
        timers = Require<FieldPlaceComponent, CollectDelayComponent, PositionComponent>();
        // Middle items are asked for only where the place is empty, so an item standing on the
        // place shields them from this timer.
        midLevelItems = Find(Match.All<FieldMidLevelItemComponent, PositionComponent>().None<CollectHandlerComponent, DelayedDamageBlockComponent>());
        items = Find(Match.All<PositionComponent, ItemCollectableComponent>().Any<FieldItemComponent, FieldTopEffectComponent>()
            .None<CollectHandlerComponent, SwipeToComponent, AfterSpawnDelayComponent, BombReactionBlockComponent>()
            .None<DelayedDamageBlockComponent, AreaDamageDoneComponent, SplitCollectTargetComponent>());
    }

    protected override void Update(float delta)
    {
        collectPositions.Clear();
        emptyCollectPositions.Clear();
        collectedByRocket.Clear();
        // Tests before it subtracts: a timer of 0.5 with a delta of 0.25 goes to 0.25, then 0, and
        // is released on the third pass.
        foreach (var place in timers)
            if (World.Get<CollectDelayComponent>(place).Timer <= 0)
                Release(place);
            else
                World.Get<CollectDelayComponent>(place).Timer -= delta;
        // No need to look at emptyCollectPositions, as each of its cells is in one of these two as
        // well.
        if (collectPositions.Count == 0 && collectedByRocket.Count == 0)
            return;

        var request = Board.CollectDelays.WithShortDelay;
        foreach (var item in midLevelItems)
            if (emptyCollectPositions.Contains(World.Get<PositionComponent>(item).Position))
                World.Add(item, request);
        foreach (var item in items)
        {
            var cell = World.Get<PositionComponent>(item).Position;
            if (collectPositions.Contains(cell))
                World.Add(item, request);
            else if (collectedByRocket.TryGetValue(cell, out var isVertical))
            {
                World.Add(item, request);
                World.Add(item, new CollectedByRocket(isVertical));
            }
        }
    }

    void Release(Entity place)
    {
        var cell = World.Get<PositionComponent>(place).Position;
        if (Board.Places.IsPlaceEmpty(place))
            emptyCollectPositions.Add(cell);
        if (World.TryGet<CollectedByRocket>(place, out var rocket))
        {
            collectedByRocket[cell] = rocket.IsVertical;
            // The mark passes from the place to its items. Left here, it would make the next
            // release of this cell count as a rocket's too.
            World.Remove<CollectedByRocket>(place);
        }
        else
            collectPositions.Add(cell);
        // DelayTransferSystem accepts a new order for the place only when this is gone.
        World.Remove<CollectDelayComponent>(place);
    }
}
