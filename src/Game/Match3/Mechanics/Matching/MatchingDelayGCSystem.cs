/*
 * Takes the marks off the field items of a figure as soon as one of them moves, then destroys
 * figure entities whose number no field item carried. Each update first collects the numbers in
 * two sets, so one pass over the items and one over the figures are enough.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Dissolves figures of which an item has begun to move, and clears away figures without items.
/// What has been asked to be collected still goes.
public sealed class MatchingDelayGCSystem : BoardSystem
{
    readonly HashSet<int> movingId = [], figureIds = [];
    Query moving = null!, items = null!, figures = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<FigureIndexComponent>();
        items = Find<FigureIndexComponent, FieldItemComponent>();
        moving = Find<FigureIndexComponent, FieldItemComponent, ItemMovingComponent>();
        figures = Find<FigureInfoComponent>();
    }

    protected override void Update(float delta)
    {
        Fill(movingId, moving);
        // Read before the loop below takes numbers off, so the entity of a figure dissolved now
        // still counts as having items in this update.
        Fill(figureIds, items);
        if (movingId.Count > 0)
            foreach (var item in items)
                if (movingId.Contains(World.Get<FigureIndexComponent>(item).Value))
                {
                    World.Remove<IsFigureComponent>(item);
                    World.Remove<FigureIndexComponent>(item);
                    World.Remove<ItemSource>(item);
                }
        foreach (var figure in figures)
            if (!figureIds.Contains(World.Get<FigureInfoComponent>(figure).Index))
                World.Destroy(figure);
    }

    void Fill(HashSet<int> ids, Query from)
    {
        ids.Clear();
        foreach (var item in from)
            ids.Add(World.Get<FigureIndexComponent>(item).Value);
    }
}
