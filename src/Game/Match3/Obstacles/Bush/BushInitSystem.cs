using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Gives each bush its number, and four feet.
public sealed class BushInitSystem : LargeItemInitSystem<BushItemComponent, BushInitFinished>
{
    const float Depth = 20;

    int bushes;

    protected override void Begin(Entity item)
    {
        World.Add(item, new WorldPositionComponent(Board.Positions.GetCellCenterPosition(World.Get<PositionComponent>(item).Position, Depth)));
        World.Add(item, new BushIndexComponent(++bushes));
    }

    protected override void AddPart(Entity item, Entity part, int index)
    {
        World.Add<BushFootComponent>(part);
        World.Add(part, World.Get<BushIndexComponent>(item));
        World.Add<MatchingAreaReact>(part);
        World.Add<RainbowTargetAreaReact>(part);
    }
}
