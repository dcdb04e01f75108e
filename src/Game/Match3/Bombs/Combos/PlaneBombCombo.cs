/*
 * Has the plane carry an area bomb, whichever bomb entity comes in.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

public sealed class PlaneBombCombo : PlaneCarryCombo<Bomb5ItemComponent>
{
    protected override VisualTags Load(Entity bomb) => VisualTags.Bomb;
}
