/*
 * Ranks the cells of fresco blockers in four tiers, by whether the blocker is on its last layer
 * and whether an obstacle stands on the same cell. Each run gathers the obstacle cells first, then
 * scans the blockers once for each entry of Order. A tier is closed as a shuffled group, so the
 * tiers keep their rank while equal cells come in random order.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// What covers the pieces of a fresco: the last layers first, and of them those that an obstacle keeps the player from.
public sealed class FrescoPlaneSearchSystem : BasePlaneSearchSystem
{
    static readonly (bool IsLastLayer, bool HasObstacle)[] Order = [(true, true), (true, false), (false, true), (false, false)];

    Query frescoBlockers = null!, obstacles = null!;
    PlaneTargets obstacleCells = null!;

    protected override void Created()
    {
        base.Created();
        RequireGoal<FrescoItemComponent>();
        frescoBlockers = Find(Match.All<PositionComponent, AccessibleComponent, FrescoBlockerItemComponent, LayerComponent>()
            .None<CollectHandlerComponent, ItemBlockMoveComponent>());
        obstacles = Find(Match.All<PositionComponent, AccessibleComponent, ObstacleItemComponent>().None<CollectHandlerComponent, ItemBlockMoveComponent>());
        obstacleCells = NewTargets();
    }

    protected override void FindTargets(PlaneTargets targets)
    {
        obstacleCells.Clear();
        foreach (var obstacle in obstacles)
            obstacleCells.Add(World.Get<PositionComponent>(obstacle).Position);
        foreach (var (isLastLayer, hasObstacle) in Order)
        {
            // A blocker with id 0 or no layers fits no tier. One layer with an obstacle on the
            // cell gives the first tier, three layers without one the last.
            foreach (var blocker in frescoBlockers)
                if (World.Get<FrescoBlockerItemComponent>(blocker).FrescoBlockerId != 0
                    && World.Get<LayerComponent>(blocker).Value is > 0 and var layers && layers == 1 == isLastLayer
                    && World.Get<PositionComponent>(blocker).Position is var cell && obstacleCells.Contains(cell) == hasObstacle)
                    targets.AddToGroup(cell);
            targets.AddGroup();
        }
    }
}
