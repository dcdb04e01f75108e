using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Says which items are in play: those that stand on a place that is. While the board rests only newcomers can change that.
public sealed class ItemsActivityMarkSystem : BoardSystem
{
    Query idleQuery = null!, items = null!;
    int seen = -1;

    protected override void Created()
    {
        RequireMainLoop();
        Require(Frames.Playing);
        idleQuery = Find<IdleComponent>();
        items = Find(Match.All<PositionComponent>()
            .Any<FieldItemComponent, LowLevelItemComponent, FieldTopEffectComponent>()
            .Any<WallComponent, FieldLowLevelItemComponent, FieldMidLevelItemComponent>());
    }

    protected override void Update(float delta)
    {
        if (!idleQuery.IsEmpty && seen == items.Version)
            return;
        seen = items.Version;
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
