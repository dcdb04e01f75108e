/*
 * Offers planes the cell of each accessible foam item that is neither being collected nor waiting
 * for a change, if IsValid accepts that cell.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Foam goes before everything else: it grows.
public sealed class FoamPlaneSearchSystem : BasePlaneSearchSystem
{
    Query foam = null!;

    protected override void Created()
    {
        base.Created();
        RequireGoal<FoamItemComponent>();
        foam = Find(Match.All<FoamItemComponent, FieldEffectPlaneTargetComponent, PositionComponent, AccessibleComponent>()
            .None<CollectHandlerComponent, NeedItemChangeComponent>());
    }

    protected override void FindTargets(PlaneTargets targets)
    {
        // Cells go straight into the list, not through a group, so they are not shuffled.
        foreach (var item in foam)
            if (World.Get<PositionComponent>(item).Position is var cell && IsValid(cell))
                targets.Add(cell);
    }
}
