using System.Numerics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Moves what is on its way to another cell: falling items and those that come from the emitters.
public sealed class DropDownSystem : BoardSystem
{
    readonly List<(Entity Item, Entity Ahead, float AheadLeft)> moves = [];
    Query building = null!, chosenByRainbow = null!, moving = null!;
    float acceleration, maxSpeed;

    protected override void Created()
    {
        Require<ItemSimpleMovingComponent>();
        building = World.Query<LtInitComponent>();
        var items = Match.All<ItemSimpleMovingComponent, WorldPositionComponent, PositionComponent>().None<SwipeToComponent>();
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
        Move(chosenByRainbow, delta);
        Move(moving, delta);
    }

    // All look ahead before anyone moves, so it doesn't matter who comes first.
    void Move(Query items, float delta)
    {
        moves.Clear();
        foreach (var item in items)
        {
            var ahead = LastToLeave(World, Board.Places[World.Get<ItemSimpleMovingComponent>(item).Target]);
            moves.Add((item, ahead, ahead.IsNull ? 0 : CellsLeft(ahead)));
        }
        foreach (var (item, ahead, aheadLeft) in moves)
            Move(item, ahead, aheadLeft, delta);
    }

    void Move(Entity item, Entity ahead, float aheadLeft, float delta)
    {
        ref var move = ref World.Get<ItemSimpleMovingComponent>(item);
        var position = World.Get<WorldPositionComponent>(item).InPlane;
        var target = Board.Positions.GetCellCenterPosition(move.Target);
        var left = Vector2.Distance(position, target);
        var speed = Math.Clamp(move.Speed + delta * acceleration, 0, maxSpeed);
        var step = speed * delta;

        // Who comes fast takes the pace of one that is only setting out, and arrives after it: then the way on is free.
        if (!ahead.IsNull && CellsLeft(item) is var cells && cells > 0 && Math.Max(1 - aheadLeft / cells, 0) * left is var room && room < step)
        {
            step = room;
            speed = Math.Min(speed, World.GetOr(ahead, move).Speed);
        }

        if (step < left)
        {
            move.Speed = speed;
            MoveTo(item, position + (target - position) * (step / left));
            return;
        }
        MoveTo(item, target);
        World.Remove<ItemSimpleMovingComponent>(item);
        World.Remove<ItemMovingComponent>(item);
        World.Add(item, new ItemAfterMoveComponent(speed, step - left));
        World.Add<ItemReadyForMatchingComponent>(item);
    }

    /// The item that has made the place free but is not quite gone, or the null entity.
    internal static Entity LastToLeave(World world, Entity place) =>
        world.TryGet<LastFallenComponent>(place, out var last) && world.TryGet<ItemSimpleMovingComponent>(last.Item, out var move)
        && move.Start == world.Get<PositionComponent>(place).Position
            ? last.Item
            : Entity.Null;

    /// From 1 to 0 on the way to the next cell, be it a straight or a diagonal one.
    float CellsLeft(Entity item)
    {
        var target = Board.Positions.GetCellCenterPosition(World.Get<ItemSimpleMovingComponent>(item).Target);
        var way = Vector2.Abs(target - World.Get<WorldPositionComponent>(item).InPlane) / Board.Positions.CellSize;
        return Math.Max(way.X, way.Y);
    }
}
