/*
 * Offers the valid cells, empty ones included, except those where an accessible wheel part stands.
 * The order is the one GetValidPositions gives.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Nothing better was found: any place will do, but no wheel.
public sealed class ReservePlaneSearchSystem : BasePlaneSearchSystem
{
    PlaneTargets valid = null!, wheels = null!;
    Query wheelParts = null!;

    protected override void Created()
    {
        base.Created();
        wheelParts = Find<WheelPartComponent, PositionComponent, AccessibleComponent>();
        (valid, wheels) = (NewTargets(), NewTargets());
    }

    protected override void FindTargets(PlaneTargets targets)
    {
        wheels.Clear();
        // The wheel cells are gathered first and used only for lookup; none of them is passed on
        // as a target.
        foreach (var part in wheelParts)
            wheels.Add(World.Get<PositionComponent>(part).Position);
        valid.Clear();
        GetValidPositions(valid, includeEmpty: true);
        foreach (var cell in valid)
            if (!wheels.Contains(cell))
                targets.Add(cell);
    }
}
