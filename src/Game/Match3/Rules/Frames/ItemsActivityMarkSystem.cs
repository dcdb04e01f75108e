using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Says which items are in play: those that stand on a place that is. Nothing changes while the board rests.
public sealed class ItemsActivityMarkSystem : BoardSystem
{
    Query idleQuery = null!, items = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require(Match.All<ActiveFrameComponent>()
            .None<DelayedTransferReadyComponent, TransferReadyComponent, TransferProgressComponent, TransferCompleteComponent>());
        idleQuery = Find<IdleComponent>();
        items = Find(Match.All<PositionComponent>()
            .Any<FieldItemComponent, LowLevelItemComponent, FieldTopEffectComponent>()
            .Any<WallComponent, FieldLowLevelItemComponent, FieldMidLevelItemComponent>());
    }

    protected override void Update(float delta)
    {
        if (!idleQuery.IsEmpty)
            return;
        foreach (var item in items)
            if (World.Has<AccessibleComponent>(Board.Places[World.Get<PositionComponent>(item).Position]))
            {
                World.Add(item, ComponentType.Of<AccessibleComponent>());
                World.Remove<TransitingComponent>(item);
            }
            else
                World.Remove<AccessibleComponent>(item);
    }
}
