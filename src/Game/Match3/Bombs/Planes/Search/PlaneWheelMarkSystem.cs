/*
 * Offers one cell for each free wheel that has an accessible part, in random order. PlaneWheels
 * picks the cells and also marks the cores with ItemBlockMoveComponent, which takes them out of
 * queries that exclude it.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Wheels, while vases are wanted: they make them.
public sealed class PlaneWheelMarkSystem : BasePlaneSearchSystem
{
    PlaneWheels wheels = null!;

    protected override void Created()
    {
        base.Created();
        RequireGoal<DonutItemComponent>();
        Require(Match.All<WheelCoreComponent, AccessibleComponent, PositionComponent>()
            .None<WheelNeedDropComponent, CollectHandlerComponent, ItemBlockMoveComponent>());
        wheels = new PlaneWheels(World);
    }

    protected override void FindTargets(PlaneTargets targets) => wheels.GetWheelPositions(targets);
}
