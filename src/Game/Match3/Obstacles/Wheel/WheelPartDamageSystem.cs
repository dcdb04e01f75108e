using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// However many of its cells are hit at once, a wheel turns its vase once.
public sealed class WheelPartDamageSystem : LargeItemHitSystem<WheelCoreComponent, WheelPartComponent>
{
    const float Rest = 0.5f;

    protected override bool TakeHit(Entity wheel, int parts)
    {
        if (World.Has<WheelNeedDropComponent>(wheel))
            return false;
        var layers = --World.Get<LayerComponent>(wheel).Value;
        if (layers % WheelSheet.LayersOfAVase == 0)
            World.Add<WheelNeedDropComponent>(wheel);
        else
            Board.Views[wheel].OnLayerChange(layers, checkMin: true);
        foreach (var part in World.Get<ChildrenComponent>(wheel).Value)
        {
            // A wave reaches its cells one after the other.
            Forget(part);
            Spare(part, Rest);
        }
        return true;
    }
}
