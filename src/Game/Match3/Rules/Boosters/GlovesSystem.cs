using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Swaps two neighbours, whether or not they match then, and without a move.
public sealed class GlovesSystem : BoosterSystem<BoosterGlovesComponent>
{
    Query swipes = null!, items = null!;
    WallInfoSystem walls = null!;
    float moveSpeed;

    protected override void Created()
    {
        base.Created();
        swipes = Find<SwipeGlovesComponent, PositionComponent>();
        items = Find(Match.All<FieldItemComponent, ItemMovableComponent, AccessibleComponent, PositionComponent>()
            .None<ItemMovingComponent, SwipeToComponent, CollectHandlerComponent>().None<ControlBlockComponent, BombReactionBlockComponent>()
            // They are about to match where they are.
            .None<IsFigureComponent, ItemInWaitingGroupComponent>());
        walls = World.System<WallInfoSystem>();
    }

    protected internal override void ReadSettings() => moveSpeed = Setting(M3Setting.GlovesMoveSpeed);

    protected override void Update(float delta)
    {
        if (swipes.IsEmpty)
        {
            // A tap on an item may be the beginning of a swipe; one beside them gives the gloves back.
            if (TakeTap(isForOthersToo: true) is { } cell && On(cell).IsNull)
                End(isSpent: false);
            return;
        }
        if (swipes.Count > 1)
            Log.Error("Multiply swipes in one update");
        var isSwapped = false;
        if (!ComesTooLate)
            foreach (var swipe in swipes)
                isSwapped |= Swap(World.Get<PositionComponent>(swipe).Position, World.Get<SwipeGlovesComponent>(swipe).Direction);
        End(isSwapped);
    }

    bool Swap(Cell start, Cell direction)
    {
        var target = start + direction;
        var (item, other) = (On(start), On(target));
        if (!World.Has<ItemSwipeableComponent>(item) || !World.Has<ItemSwipeableComponent>(other) || walls.WallBlocksLine(start, direction))
        {
            // It tells that it heard: something stands in between, or one of the two holds fast.
            Board.Views[item].OnShake();
            Sounds.Invoke(M3SoundEvent.SwipeNegative);
            return false;
        }
        Sounds.Invoke(M3SoundEvent.IngameBooster);
        Move(item, target);
        Move(other, start);
        return true;
    }

    void Move(Entity item, Cell to)
    {
        World.Add(item, new ItemSimpleMovingComponent(to, moveSpeed));
        World.Add<ItemMovingComponent>(item);
        World.Add(item, new PositionComponent(to));
    }

    Entity On(Cell cell)
    {
        foreach (var item in items)
            if (World.Get<PositionComponent>(item).Position == cell)
                return item;
        return Entity.Null;
    }
}
