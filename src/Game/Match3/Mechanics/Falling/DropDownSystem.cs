using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Moves what is on its way to another cell: falling items and those that come from the emitters.
public sealed class DropDownSystem : BoardSystem
{
    Query building = null!, chosenByRainbow = null!, moving = null!;
    float acceleration, maxSpeed;

    protected override void Created()
    {
        Require<ItemSimpleMovingComponent>();
        building = World.Query<LtInitComponent>();
        var items = Match.All<ItemSimpleMovingComponent, WorldPositionComponent, PositionComponent, IItemView>().None<SwipeToComponent>();
        chosenByRainbow = Find(items.And<IsCollectedByRainbow>());
        moving = Find(items.None<CollectHandlerComponent>());
    }

    protected internal override void ReadSettings()
    {
        acceleration = Setting(M3Setting.DropDownAcceleration);
        maxSpeed = Setting(M3Setting.DropDownMaxSpeed);
    }

    protected override void Update(float delta)
    {
        if (!building.IsEmpty)
            return;
        // The colour bomb's targets fall to their cells even while they are being collected.
        foreach (var item in chosenByRainbow)
            MoveItem(item, delta);
        foreach (var item in moving)
            MoveItem(item, delta);
    }

    void MoveItem(Entity item, float delta)
    {
        ref var move = ref World.Get<ItemSimpleMovingComponent>(item);
        var target = Board.Positions.GetCellCenterPosition(move.Target);
        var way = target - World.Get<WorldPositionComponent>(item).InPlane;
        var left = way.Length();
        var speed = Math.Clamp(move.Speed + delta * acceleration, 0, maxSpeed);
        var step = speed * delta;
        if (step < left)
        {
            move.Speed = speed;
            MoveTo(item, target - way * (1 - step / left));
            return;
        }
        MoveTo(item, target);
        World.Remove<ItemSimpleMovingComponent>(item);
        World.Remove<ItemMovingComponent>(item);
        World.Add(item, new ItemAfterMoveComponent(speed, step - left));
        World.Add<ItemReadyForMatchingComponent>(item);
    }
}
