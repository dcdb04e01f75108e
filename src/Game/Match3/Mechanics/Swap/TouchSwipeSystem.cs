/*
 * Turns each swipe entity into a swap between the item on its cell and whatever lies one step
 * along its direction. Update hands position and direction to TrySwap, which looks up both items,
 * asks IsFree or CanMoveAlone and then the walls, and only after that marks the items and starts
 * the sound and the flight. The two marks of one swap share a swipeId and name each other, with
 * start and target reversed.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Starts the swap that a swipe asks for, if both items are free to go. SwipeSystem leads it to its end.
public sealed class TouchSwipeSystem : BoardSystem
{
    Query swipes = null!, items = null!, blockedItems = null!, blockedPlaces = null!;
    WallInfoSystem walls = null!;
    int swipeId;

    protected override void Created()
    {
        RequireMainLoop();
        swipes = Require<SwipeComponent, PositionComponent>();
        Require(Goals.Open);
        items = Find(Match.All<FieldItemComponent, ItemMovableComponent, ItemSwipeableComponent, PositionComponent>()
            .None<ItemMovingComponent, SwipeToComponent, CollectHandlerComponent>());
        // Any one of these three components is enough to block an item, whether it is the one
        // swiped or its pair.
        blockedItems = Find(Match
            .AnyOf(ComponentType.Of<ControlBlockComponent>(), ComponentType.Of<IsFigureComponent>(), ComponentType.Of<ItemInWaitingGroupComponent>()));
        blockedPlaces = Find<FieldPlaceComponent, ControlBlockComponent, AccessibleComponent>();
        walls = World.System<WallInfoSystem>();
    }

    protected override void Update(float delta)
    {
        foreach (var swipe in swipes)
            TrySwap(World.Get<PositionComponent>(swipe).Position, World.Get<SwipeComponent>(swipe).Direction);
    }

    void TrySwap(Cell start, Cell direction)
    {
        var target = start + direction;
        var (main, pair) = (Entity.Null, Entity.Null);
        foreach (var item in items)
            if (World.Get<PositionComponent>(item).Position is var cell && cell == start)
                main = item;
            else if (cell == target)
                pair = item;

        // The pair stays null when nothing lies on the target, but also when what lies there is
        // outside the items query, such as an item still moving. CanMoveAlone tells the two apart,
        // as it needs the place itself to be empty.
        if (!IsFree(main) || !(pair.IsNull ? CanMoveAlone(start, target) : IsFree(pair)) || walls.WallBlocksLine(start, direction))
            return;

        // Marked at once: of two swipes in one frame the second must find the item taken.
        var pairMoves = pair.IsNull || !World.Has<BombTypeComponent>(main) || !World.Has<BombTypeComponent>(pair);
        swipeId++;
        World.Add(main, new SwipeToComponent(swipeId, start, target, IsMain: true, IsMoving: true, main, pair, SwipePhase.Started));
        if (pair.IsNull)
            // Nothing may fall into the cell meanwhile.
            Board.Places.UpdatePlaceInfo(target, isEmpty: false);
        else
            World.Add(pair, new SwipeToComponent(swipeId, target, start, IsMain: false, pairMoves, pair, main, SwipePhase.Started));
        // Reached only when both items are bombs: main is then marked as moving and pair is not. A
        // bomb swapped with a plain item, or into an empty cell, leaves pairMoves true.
        if (!pairMoves)
            Board.PlayerInput.BombsSwapped();
        Sounds.Invoke(M3SoundEvent.Swipe);
        Board.Flights.CreateSwipe(main, pair, direction, pairMoves);
    }

    bool IsFree(Entity item) => World.Has<AccessibleComponent>(item) && !blockedItems.Contains(item);

    bool CanMoveAlone(Cell start, Cell target) => Board.Places.IsPlaceEmpty(target)
        && !blockedPlaces.Contains(Board.Places[start]) && !blockedPlaces.Contains(Board.Places[target]);
}
