using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Knows whether the board rests, and says so with IdleComponent. Everything that must not disturb play waits for it.
public sealed class IdleSystem : BoardSystem
{
    /// After so many seconds of rest nothing more will come of the last move.
    const float Calm = 0.3f;

    Query activity = null!, idle = null!, active = null!, shuffle = null!, boosterActive = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<PermissionComponent>();
        Require<FieldPlaceComponent, AccessibleComponent>();
        activity = Find(Match
            .AnyOf(ComponentType.Of<CollectHandlerComponent>(), ComponentType.Of<SwipeToComponent>(), ComponentType.Of<ItemSimpleMovingComponent>(),
                ComponentType.Of<FieldBlockComponent>(), ComponentType.Of<PlaneTargetComponent>(), ComponentType.Of<ItemAfterMoveComponent>(),
                ComponentType.Of<ItemAfterSwipeComponent>(), ComponentType.Of<TransferReadyComponent>(), ComponentType.Of<TransferProgressComponent>(),
                ComponentType.Of<FlyPlaneComponent>()));
        idle = Find<IdleComponent>();
        active = Find<ActiveComponent>();
        shuffle = Find<ReshuffleProcessComponent>();
        boosterActive = Find<BoosterActiveComponent>();
        World.Create(new PermissionComponent());
    }

    protected override void Update(float delta)
    {
        if (idle.IsEmpty)
        {
            if (!activity.IsEmpty)
                return;
            World.Create(new IdleComponent());
            World.Destroy(active);
        }
        else if (!activity.IsEmpty)
        {
            World.Destroy(idle);
            World.Create(new ActiveComponent());
        }
        else
            Rest(delta);
    }

    void Rest(float delta)
    {
        // A booster in the player's hand counts as activity for the searches, but the clock goes on.
        if (boosterActive.IsEmpty)
            World.Destroy(active);
        else if (active.IsEmpty)
            World.Create(new ActiveComponent());

        ref var rest = ref World.Get<IdleComponent>(idle.First);
        rest.IdleTime += delta;
        if (rest.IdleTime > Calm && shuffle.IsEmpty)
            Board.Mission.CheckMissionComplete();
    }
}
