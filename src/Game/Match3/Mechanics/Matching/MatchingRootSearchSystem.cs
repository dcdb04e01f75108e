/*
 * Gives each figure entity without a root one of its items and that item's cell. Update takes the
 * figure's number and asks three queries in turn, then SetRoot copies the answer to the figure and
 * to its simple items; a figure for which none answers is destroyed. Items and figure entity are
 * tied only by that number.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Chooses the item of each new figure on whose cell the reward appears: the one the player moved,
/// else one that has just landed, else any. Never ice or a chain: what lies under it needs the cell.
public sealed class MatchingRootSearchSystem : BoardSystem
{
    Query newFigures = null!, swapped = null!, landed = null!, others = null!, numbered = null!, colourItems = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<FigureInfoComponent>();
        // A figure with a root falls out of this query, so its root is not chosen again, even if a
        // better candidate lands later.
        newFigures = Find(Match.All<FigureInfoComponent>().None<FigureRootComponent>());
        swapped = Find(Match.All<SwipeToComponent, FigureIndexComponent, PositionComponent>().None<CollectHandlerComponent, EffectItemComponent>());
        landed = Find(Match.All<FigureIndexComponent, PositionComponent, ItemAfterMoveComponent>().None<CollectHandlerComponent, EffectItemComponent>());
        others = Find(Match.All<FigureIndexComponent, PositionComponent>().None<CollectHandlerComponent, EffectItemComponent>());
        numbered = Find<FigureIndexComponent, PositionComponent>();
        colourItems = Find<FigureIndexComponent, SimpleItemComponent>();
    }

    protected override void Update(float delta)
    {
        foreach (var figure in newFigures)
        {
            var index = World.Get<FigureInfoComponent>(figure).Index;
            // The queries overlap, so their order is the preference: if figure 7 has a swapped
            // item at (2, 3) and a landed one at (2, 4), the first call succeeds, the others are
            // not made and the root is at (2, 3).
            if (TryFind(swapped, index, out var root) || TryFind(landed, index, out root) || TryFind(others, index, out root))
                SetRoot(figure, index, root);
            else
            {
                // A figure that lies under ice and chains as a whole has no room for a reward.
                if (!IsCovered(index))
                    Log.Error($"Root for figure:{index} not found. Elements: {Elements(index)}");
                World.Destroy(figure);
            }
        }
    }

    bool TryFind(Query items, int figure, out FigureRootComponent root)
    {
        foreach (var item in items)
            if (World.Get<FigureIndexComponent>(item).Value == figure)
            {
                root = new(item, World.Get<PositionComponent>(item).Position);
                return true;
            }
        root = default;
        return false;
    }

    void SetRoot(Entity figure, int index, FigureRootComponent root)
    {
        World.Add(figure, root);
        foreach (var item in colourItems)
            if (World.Get<FigureIndexComponent>(item).Value == index)
                World.Add(item, root);
    }

    /// <summary>
    /// True if each item of the figure has EffectItemComponent, and also if no item carries the
    /// number at all, so a figure without items goes without an error.
    /// </summary>
    bool IsCovered(int figure)
    {
        foreach (var item in numbered)
            if (World.Get<FigureIndexComponent>(item).Value == figure && !World.Has<EffectItemComponent>(item))
                return false;
        return true;
    }

    string Elements(int figure) => string.Join(',', numbered.ToArray()
        .Where(item => World.Get<FigureIndexComponent>(item).Value == figure)
        .Select(item => World.Get<PositionComponent>(item).Position));
}
