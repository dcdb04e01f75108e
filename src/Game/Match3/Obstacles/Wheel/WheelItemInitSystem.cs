/*
 * Marks each part entity handed to AddPart as belonging to a wheel and as reacting to area hits.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

public sealed class WheelItemInitSystem : LargeItemInitSystem<WheelCoreComponent, WheelInitFinished>
{
    protected override void AddPart(Entity part)
    {
        World.Add<WheelPartComponent>(part);
        World.Add<MatchingAreaReact>(part);
        World.Add<RainbowTargetAreaReact>(part);
    }
}
