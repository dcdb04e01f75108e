using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Waits until nothing moves any more in the frame that is over.
public sealed class FrameSwitchDelayCountSystem : BoardSystem
{
    Query ending = null!, moving = null!, openGoals = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<MultipleFrameComponent>();
        Require<IdleComponent>();
        ending = Require(Match.All<DelayedTransferReadyComponent, ActiveFrameComponent>()
            .None<TransferReadyComponent, TransferProgressComponent, TransferCompleteComponent>());
        moving = Find(Match.AnyOf(ComponentType.Of<GoalFlyBolideMarker>(),
            ComponentType.Of<CollectHandlerComponent>(), ComponentType.Of<ItemSimpleMovingComponent>()));
        openGoals = Find(Goals.Open);
    }

    protected override void Update(float delta)
    {
        if (!moving.IsEmpty)
            return;
        var frame = ending.First;
        World.Remove<DelayedTransferReadyComponent>(frame);
        // The last thing collected may have won the level meanwhile.
        if (!openGoals.IsEmpty)
            World.Add<TransferReadyComponent>(frame);
    }
}
