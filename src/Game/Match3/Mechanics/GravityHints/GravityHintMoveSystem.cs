using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Sends each glow along the next straight stretch of its way, all of them together; from the end of its way it goes home.
public sealed class GravityHintMoveSystem : BoardSystem
{
    const float RestBeforeMoving = 1;

    Query ready = null!, underWay = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<GravityLevelComponent>();
        Require<IdleComponent>();
        ready = Find(Match.All<GravityHintIdleComponent>().None<GravityHintActiveComponent, GravityHintAwaitComponent>());
        underWay = Find(Match.AnyOf(ComponentType.Of<GravityHintActiveComponent>(), ComponentType.Of<GravityHintAwaitComponent>()));
    }

    protected override void Update(float delta)
    {
        if (!underWay.IsEmpty || World.Single<IdleComponent>().IdleTime <= RestBeforeMoving)
            return;
        foreach (var hint in ready)
        {
            World.Remove<GravityHintIdleComponent>(hint);
            var (target, steps) = NextTurn(World.Get<PositionComponent>(hint).Position);
            if (steps == 0)
            {
                GravityHintResetSystem.GoHome(Board, hint);
                World.Single<GravityHintDelayComponent>().Delay = 0;
                continue;
            }
            World.Get<PositionComponent>(hint).Position = target;
            // The step into the turn doesn't count, but a way of that step alone must get there too.
            World.Get<GravityBolide>(hint).StartMove(Board.Positions.GetCellCenterPosition(target, 0), Math.Max(steps - 1, 1));
            World.Add<GravityHintActiveComponent>(hint);
        }
    }

    /// Where gravity turns or the board ends, and how many steps away that is.
    (Cell Target, int Steps) NextTurn(Cell cell)
    {
        if (!World.TryGet<GravityComponent>(Board.Places[cell], out var gravity))
            return (cell, 0);
        for (var steps = 0; ; steps++)
        {
            var next = cell + gravity.Direction;
            if (!World.TryGet<GravityComponent>(Board.Places[next], out var nextGravity))
                return (cell, steps);
            cell = next;
            if (nextGravity != gravity)
                return (cell, steps + 1);
        }
    }
}
