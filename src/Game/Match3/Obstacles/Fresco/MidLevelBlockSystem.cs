/*
 * Each update gathers the cells of the blockers into one set and then looks up the cell of each
 * mid-level item in it. A hit puts both block tags on the item, a miss takes both off.
 * MidLevelDirectSimpleCollect passes over items with DelayedDamageBlockComponent, so this decides
 * what it can hurt.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// An obstacle or a cover protects the earth on its cell.
public sealed class MidLevelBlockSystem : BoardSystem
{
    readonly HashSet<Cell> blockPositions = [];
    Query midLevelItems = null!, blockers = null!;

    protected override void Created()
    {
        midLevelItems = Require<PositionComponent, AccessibleComponent, FieldMidLevelItemComponent>();
        // Mid-level items are excluded here because one with a LayerComponent would otherwise
        // block itself.
        blockers = Find(Match.All<PositionComponent, AccessibleComponent>().None<FieldMidLevelItemComponent, WallComponent>()
            .Any<LayerComponent, DonutItemComponent, FieldTopEffectComponent, LargeItemPartComponent>());
    }

    protected override void Update(float delta)
    {
        FindCells(blockers, blockPositions);
        foreach (var item in midLevelItems)
            if (blockPositions.Contains(World.Get<PositionComponent>(item).Position))
            {
                World.Add<RainbowReactionBlockComponent>(item);
                World.Add<DelayedDamageBlockComponent>(item);
            }
            else
            {
                World.Remove<RainbowReactionBlockComponent>(item);
                World.Remove<DelayedDamageBlockComponent>(item);
            }
    }
}
