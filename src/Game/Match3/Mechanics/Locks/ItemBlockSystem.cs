/*
 * Adds ItemBlockMoveComponent to items whose place carries FieldBlockComponent; StartFallingSystem
 * passes over items with that mark.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Holds what stands on a locked place.
public sealed class ItemBlockSystem : BoardSystem
{
    Query building = null!, items = null!;

    protected override void Created()
    {
        Require<FieldPlaceComponent, PositionComponent, FieldBlockComponent>();
        building = World.Query<LtInitComponent>();
        // Items already marked are left out, so each is marked once however long the lock lasts.
        items = Find(Match.All<PositionComponent>().Any<FieldItemComponent, FieldMidLevelItemComponent>().None<ItemBlockMoveComponent>());
    }

    protected override void Update(float delta)
    {
        // FieldBlockSystem waits for the same LtInitComponent before it sets its locks.
        if (!building.IsEmpty)
            return;
        foreach (var item in items)
            if (World.Has<FieldBlockComponent>(Board.Places[World.Get<PositionComponent>(item).Position]))
                World.Add<ItemBlockMoveComponent>(item);
    }
}
