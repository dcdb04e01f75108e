/*
 * Moves the items of a swap between their cells in the rules, while SwipeFlight moves their views
 * and reports each stage through callbacks. On entering the target both items take their new cells
 * and become ready for matching. If one of them is then collected, matched or part of a combo,
 * Decide keeps them there and ends the flight early. Otherwise the exit callback returns them to
 * their old cells, and the completed one clears the swap's components.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Leads swaps to their end. Items that reach their targets may be matched there; if something comes of it they stay,
/// otherwise they go back. The flight of the swap sets the pace.
public sealed class SwipeSystem : BoardSystem
{
    Query decided = null!, callbacks = null!, items = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<SwipeToComponent>();
        decided = Find(Match.All<PositionComponent, SwipeToComponent, WorldPositionComponent>()
            .Any<CollectHandlerComponent, IsCollectedByRainbow, IsFigureComponent, ComboComponent>());
        callbacks = Find<M3VisualCallbackComponent>();
        items = Find<FieldItemComponent, PositionComponent>();
    }

    protected override void Update(float delta)
    {
        // This comes before the callbacks: an exit reported in the same frame would set the phase
        // to MovingBack, and an outcome found at the target would no longer count.
        foreach (var item in decided)
            if (World.Get<SwipeToComponent>(item).Phase == SwipePhase.TargetReached)
                Decide(item);

        foreach (var entity in callbacks)
        {
            var (step, main, secondary) = World.Get<M3VisualCallbackComponent>(entity);
            // The outcome may have been found in the same frame.
            if (!World.Has<SwipeToComponent>(main) && !World.Has<SwipeToComponent>(secondary))
                continue;
            switch (step)
            {
                case AnimationCallbacks.SwipeTargetEnter:
                    ChangePhase(main, SwipePhase.TargetReached);
                    ChangePhase(secondary, SwipePhase.TargetReached);
                    break;
                case AnimationCallbacks.SwipeTargetExit:
                    ChangePhase(main, SwipePhase.MovingBack);
                    ChangePhase(secondary, SwipePhase.MovingBack);
                    Sounds.Invoke(M3SoundEvent.SwipeNegative);
                    break;
                case AnimationCallbacks.SwipeCompleted:
                    EndFlight(main);
                    End(main);
                    End(secondary);
                    break;
            }
        }
    }

    // ---- The swap has its outcome

    void Decide(Entity item)
    {
        // A copy, because Stop removes the component while its cells are still needed for
        // MarkPlaces.
        var swipe = World.Get<SwipeToComponent>(item);
        var pair = swipe.Pair;
        // Both items are stopped before the flight ends: EndSwipe sends the views to the world
        // positions that Stop has just written.
        Stop(item);
        Stop(pair);
        EndFlight(item);
        EndFlight(pair);

        // A swapped item that something else takes away costs no move.
        var isFigure = World.Has<IsFigureComponent>(item) || World.Has<FigureIndexComponent>(pair);
        var isBomb = World.Has<BombTypeComponent>(item) || World.Has<BombTypeComponent>(pair);
        if (isFigure || isBomb)
            MissionStepHelper.SpendPlayerMove(World);
        MarkPlaces(swipe);
    }

    /// The item stays where it is. The second of two bombs has never left.
    void Stop(Entity item)
    {
        if (!World.TryGet<SwipeToComponent>(item, out var swipe))
            return;
        World.Remove<SwipeToComponent>(item);
        World.Remove<SwipeProcessedComponent>(item);
        if (!swipe.IsMoving)
            return;
        // The phase tells which cell the item holds in the rules: the target once it was reached,
        // the start before that and on the way back.
        Place(item, swipe.Phase == SwipePhase.TargetReached ? swipe.TargetPosition : swipe.StartPosition);
        World.Add(item, new ItemAfterMoveComponent());
        World.Add<ItemAfterSwipeComponent>(item);
    }

    // ---- The swap goes on

    void ChangePhase(Entity item, SwipePhase phase)
    {
        if (!World.Has<SwipeToComponent>(item))
            return;
        ref var swipe = ref World.Get<SwipeToComponent>(item);
        swipe.Phase = phase;
        var isThere = phase == SwipePhase.TargetReached;
        // For a swap from (2,3) to (3,3), the item counts as standing on (3,3) from the enter
        // callback and on (2,3) again from the exit callback, though its view is still on the way.
        World.Get<PositionComponent>(item).Position = isThere ? swipe.TargetPosition : swipe.StartPosition;
        // The mark lasts only while the item is at its target, so it is not offered for matching
        // on the way home. End gives it back.
        if (isThere)
            World.Add<ItemReadyForMatchingComponent>(item);
        else
            World.Remove<ItemReadyForMatchingComponent>(item);
    }

    /// Back home: nothing has happened.
    void End(Entity item)
    {
        if (!World.TryGet<SwipeToComponent>(item, out var swipe))
            return;
        World.Remove<SwipeToComponent>(item);
        World.Remove<SwipeProcessedComponent>(item);
        World.Add<ItemReadyForMatchingComponent>(item);
        if (swipe.IsMoving)
            Place(item, swipe.StartPosition);
        // Its partner may have gone meanwhile.
        MarkPlaces(swipe);
    }

    // ---- Both

    void Place(Entity item, Cell cell)
    {
        // Cell and world position change together here. ChangePhase sets only the cell, so the
        // world position keeps its old value until the swap ends.
        World.Get<PositionComponent>(item).Position = cell;
        World.Get<WorldPositionComponent>(item).Value = Board.Positions.GetCellCenterPosition(cell, 0);
    }

    /// <summary>
    /// Only the main item carries the flight, and callers need not know which one that is: for the
    /// other this does nothing.
    /// </summary>
    void EndFlight(Entity item)
    {
        if (!World.TryGet<SwipeFlight>(item, out var flight))
            return;
        flight.EndSwipe();
        World.Remove<SwipeFlight>(item);
    }

    /// <summary>
    /// Reads the positions as they stand now, so the items must have been placed first. After a
    /// bomb has moved into an empty cell and stayed, its start is reported empty and its target
    /// filled, unless another item stands on the start.
    /// </summary>
    void MarkPlaces(in SwipeToComponent swipe)
    {
        Board.Places.UpdatePlaceInfo(swipe.StartPosition, IsEmpty(swipe.StartPosition));
        Board.Places.UpdatePlaceInfo(swipe.TargetPosition, IsEmpty(swipe.TargetPosition));
    }

    /// <summary>
    /// Searches the field items themselves. One that is being collected still fills its cell as
    /// long as it has its components.
    /// </summary>
    bool IsEmpty(Cell cell)
    {
        foreach (var item in items)
            if (World.Get<PositionComponent>(item).Position == cell)
                return false;
        return true;
    }
}
