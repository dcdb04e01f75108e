/*
 * Loads the plane with the tag that matches the swapped rocket's IsVertical.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// The rocket keeps its direction.
public sealed class PlaneRocketCombo : PlaneCarryCombo<RocketComponent>
{
    protected override VisualTags Load(Entity bomb)
    {
        // The base class removes only RocketComponent, so the kind's own component has to go here.
        AfterUpdate.Remove<VRocketComponent>(bomb);
        AfterUpdate.Remove<HRocketComponent>(bomb);
        return World.Get<RocketComponent>(bomb).IsVertical ? VisualTags.RocketVertical : VisualTags.RocketHorizontal;
    }
}
