/*
 * Offers the cells of tray parts as one shuffled group, leaving out the parts of trays that are
 * already being collected.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Trays, at any of their cells: each hit takes a berry.
public sealed class PlaneTrayMarkSystem : BasePlaneSearchSystem
{
    Query parts = null!;

    protected override void Created()
    {
        base.Created();
        RequireGoal<TrayCoreComponent>();
        parts = Find(Match.All<TrayPartComponent, PositionComponent, AccessibleComponent>().None<CollectHandlerComponent>());
    }

    protected override void FindTargets(PlaneTargets targets)
    {
        // The query sees only the part's own collect mark. The tray is another entity, reached
        // through Item, so its mark is checked here.
        foreach (var part in parts)
            if (!World.Has<CollectHandlerComponent>(World.Get<LargeItemPartComponent>(part).Item))
                targets.AddToGroup(World.Get<PositionComponent>(part).Position);
        targets.AddGroup();
    }
}
