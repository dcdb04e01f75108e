using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Gives each wheel its parts, each with the layers of the vase.
public sealed class WheelItemInitSystem : LargeItemInitSystem<WheelCoreComponent, WheelInitFinished>
{
    protected override void AddPart(Entity item, Entity part, int index)
    {
        World.Add(part, new WheelPartComponent(item));
        World.Add(part, World.Get<LayerComponent>(item));
        World.Add<MatchingAreaReact>(part);
        World.Add<RainbowTargetAreaReact>(part);
    }
}
