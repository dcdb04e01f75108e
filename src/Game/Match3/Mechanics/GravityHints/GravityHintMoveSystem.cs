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
            var cell = World.Get<PositionComponent>(hint).Position;
            var (target, straight) = NextTurn(cell);
            if (target == cell)
            {
                GravityHintResetSystem.GoHome(Board, hint);
                World.Single<GravityHintDelayComponent>().Delay = 0;
                continue;
            }
            World.Get<PositionComponent>(hint).Position = target;
            // A way of the one step into the turn must get there too.
            World.Get<GravityBolide>(hint).StartMove(Board.Positions.GetCellCenterPosition(target, 0), Math.Max(straight, 1));
            World.Add<GravityHintActiveComponent>(hint);
        }
    }

    /// Where gravity turns or the board ends, and how many steps lead there without the one into the turn.
    (Cell Target, int Straight) NextTurn(Cell cell)
    {
        if (!World.TryGet<GravityComponent>(Board.Places[cell], out var gravity))
            return (cell, 0);
        for (var straight = 0; ; straight++)
        {
            var next = cell + gravity.Direction;
            if (!World.TryGet<GravityComponent>(Board.Places[next], out var nextGravity))
                return (cell, straight);
            cell = next;
            if (nextGravity != gravity)
                return (cell, straight);
        }
    }
}
