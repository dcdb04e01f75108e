/*
 * Makes each part it is given a foot that feels both matches and colour bomb targets beside it.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Gives each bush four feet.
public sealed class BushInitSystem : LargeItemInitSystem<BushItemComponent, BushInitFinished>
{
    protected override void AddPart(Entity part)
    {
        World.Add<BushFootComponent>(part);
        World.Add<MatchingAreaReact>(part);
        World.Add<RainbowTargetAreaReact>(part);
    }
}
