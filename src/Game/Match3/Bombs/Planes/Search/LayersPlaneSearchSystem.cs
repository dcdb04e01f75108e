/*
 * Targets the items whose types are goals now, through a query built from those types. The query
 * is built on the first search and again when the version of the goals query has changed; other
 * searches reuse it.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Obstacles that are goals themselves: bushes, boxes, ice ...
public sealed class LayersPlaneSearchSystem : BasePlaneSearchSystem
{
    readonly List<ComponentType> goalTypes = [];
    Query goals = null!;
    Query? items;
    int seen;

    protected override void Created()
    {
        base.Created();
        goals = RequireGoal<LayersItemsPlaneTargetComponent>();
    }

    protected override void FindTargets(PlaneTargets targets)
    {
        // The null test covers the first search, when seen is still 0 and could match the version
        // by chance.
        if (items == null || seen != goals.Version)
            UpdateItemsQuery();
        AddItems(targets, items!);
    }

    void UpdateItemsQuery()
    {
        seen = goals.Version;
        Board.Kinds.GetGoalsTypes<LayersItemsPlaneTargetComponent>(World, goalTypes);
        items = World.Query(Match.All<LayersItemsPlaneTargetComponent, PositionComponent, AccessibleComponent>().Any([.. goalTypes])
            .None<CollectHandlerComponent, NeedItemChangeComponent>());
    }
}
