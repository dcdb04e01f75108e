using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Sends what is collected for a goal on its way. It counts when it arrives, see <see cref="GoalFlight"/>.
public sealed class GoalsFlySendSystem : BoardSystem
{
    Query goals = null!, collected = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<ReadyToCollectComponent, PositionComponent>();
        // What a plane drops was counted when the plane took it along.
        goals = Find<MissionGoalComponent, MissionGoalActive, GoalFlyComponent, GoalAmountComponent>();
        collected = Find(Match.All<ReadyToCollectComponent, PositionComponent>().None<ItemCounted, EffectItemComponent, BoosterRewardSpawnComponent>()
            .None<DoubleItemCoreComponent, PlanePlacedComponent>());
    }

    protected override void Update(float delta)
    {
        if (!goals.IsEmpty)
            foreach (var item in collected)
                Goals.Send(Board, item);
    }
}
