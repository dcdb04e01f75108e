/*
 * Lists the beds in two passes over one query, the uncovered ones and then those under mist, so
 * planes get to the covered ones last.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Flower beds, while flowers are wanted; those under mist last.
public sealed class PlaneFlowerBedMarkSystem : BasePlaneSearchSystem
{
    Query beds = null!;

    protected override void Created()
    {
        base.Created();
        RequireGoal<FlowerChipItemComponent>();
        beds = Find(Match.All<MultiplyDamagePlaneTargetComponent, PositionComponent, AccessibleComponent>()
            .None<CollectHandlerComponent, NeedItemChangeComponent>());
    }

    protected override void FindTargets(PlaneTargets targets)
    {
        Add(targets, underMist: false);
        Add(targets, underMist: true);
    }

    /// <summary>
    /// Repeats are kept: two matching beds on one cell put it in the list twice, and two planes can
    /// then be sent there.
    /// </summary>
    void Add(PlaneTargets targets, bool underMist)
    {
        foreach (var bed in beds)
            if (CoverHelper.IsUnderMist(World, bed) == underMist && World.Get<PositionComponent>(bed).Position is var cell && IsValid(cell))
                targets.Add(cell);
    }
}
