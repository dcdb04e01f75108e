/*
 * Matches queued colours and bombs against mid-level items by position, and gives each target on
 * the same cell a short collect delay. Sources are tagged as they are handled, which drops them
 * from the query. Targets that MidLevelBlockSystem has shielded are not in the other query.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Colours and bombs that are collected hurt the earth they stood on, each once. Beside them nothing happens to it.
public sealed class MidLevelDirectSimpleCollect : BoardSystem
{
    struct MidLevelDamageProcessedComponent;

    Query potentialTargets = null!, damageSources = null!;

    protected override void Created()
    {
        RequireMainLoop();
        potentialTargets = Require(Match.All<MidLevelDirectSimple, FieldMidLevelItemComponent, PositionComponent, AccessibleComponent>()
            .None<CollectHandlerComponent, DelayedDamageBlockComponent>());
        damageSources = Find(Match.All<PositionComponent, CollectQueueComponent>().Any<SimpleItemComponent, BombTypeComponent>()
            .None<LowLevelItemComponent, EffectItemComponent, ObstacleItemComponent, MidLevelDamageProcessedComponent>()
            .None<BombRewardTargetComponent, PlanePlacedComponent>());
    }

    protected override void Update(float delta)
    {
        foreach (var source in damageSources)
        {
            // A source can stay queued for several frames; without this tag it would hurt the
            // target in each of them.
            World.Add<MidLevelDamageProcessedComponent>(source);
            foreach (var target in potentialTargets)
                if (World.Get<PositionComponent>(target) == World.Get<PositionComponent>(source))
                    World.Add(target, Board.CollectDelays.WithShortDelay);
        }
    }
}
