using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Lets go of what stood on a locked place, one frame after the lock has gone.
public sealed class ItemReleaseSystem : BoardSystem
{
    Query building = null!, items = null!;

    protected override void Created()
    {
        building = World.Query<LtInitComponent>();
        items = Require(Match.All<PositionComponent, ItemBlockMoveComponent>().Any<FieldItemComponent, FieldMidLevelItemComponent>());
    }

    protected override void Update(float delta)
    {
        if (!building.IsEmpty)
            return;
        foreach (var item in items)
            if (!World.Has<FieldBlockComponent>(Board.Places[World.Get<PositionComponent>(item).Position]))
                World.Remove<ItemBlockMoveComponent>(item);
    }
}
