/*
 * Lowers the amount of active goals without GoalFlyComponent by the matching items found in the
 * collect queue. Each item counted is marked ItemCounted, which keeps it out of later updates and
 * out of GoalsFlySendSystem. The new amount goes to the goal, its analytics and the mission;
 * GoalStateSystem closes the goal once it is below 1.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Counts what is collected for goals that nothing flies to, such as ice.
public sealed class GoalCounterSystem : BoardSystem
{
    /// Have systems of their own.
    static readonly ComponentType[] CountedElsewhere =
    [
        ComponentType.Of<CarpetComponent>(), ComponentType.Of<BushItemComponent>(),
        ComponentType.Of<MistTopEffectComponent>(), ComponentType.Of<FoamItemComponent>(),
        ComponentType.Of<FrescoItemComponent>(),
    ];

    Query goals = null!, collected = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<CollectHandlerComponent>();
        goals = Find(Match.All<MissionGoalComponent, MissionGoalActive, GoalAmountComponent, AnalyticGoalComponent>().None<GoalFlyComponent>());
        collected = Find(Match.All<CollectQueueComponent>().Any<FieldItemComponent, EffectItemComponent>().None<ItemCounted>());
    }

    protected override void Update(float delta)
    {
        foreach (var entity in goals)
        {
            var goal = World.Get<MissionGoalComponent>(entity);
            var kind = Goals.KindOf(Board, goal);
            if (Array.IndexOf(CountedElsewhere, kind) >= 0)
                continue;
            var count = Count(kind);
            if (count == 0)
                continue;
            // More may be collected at once than is asked for: with 2 left and 3 counted the goal
            // ends at 0, not -1.
            var left = Math.Max(0, World.Get<GoalAmountComponent>(entity).Value - count);
            World.Get<GoalAmountComponent>(entity).Value = left;
            World.Get<AnalyticGoalComponent>(entity).GoalLeft = left;
            Board.Mission.OnGoalsChanged(goal.Index, left);
        }
    }

    int Count(ComponentType kind)
    {
        var count = 0;
        foreach (var item in collected)
            if (World.Has(item, kind))
            {
                count++;
                // Marked only after the update, so the query stays unchanged while it is walked,
                // and an item that has the kinds of two goals counts for both.
                AfterUpdate.Add<ItemCounted>(item);
            }
        return count;
    }
}
