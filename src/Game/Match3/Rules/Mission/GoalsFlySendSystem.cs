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
        goals = Find<MissionGoalComponent, MissionGoalActive, GoalFlyComponent, GoalAmountComponent>();
        collected = Find(Match.All<ReadyToCollectComponent, PositionComponent>().None<ItemCounted, EffectItemComponent, BoosterRewardSpawnComponent>()
            .None<FieldLowLevelItemComponent, DoubleItemPartComponent, DoubleItemCoreComponent>());
    }

    protected override void Update(float delta)
    {
        foreach (var entity in goals)
        {
            var goal = World.Get<MissionGoalComponent>(entity);
            var kind = Goals.KindOf(goal);
            foreach (var item in collected)
                if (World.Has(item, kind))
                {
                    AfterUpdate.Add<ItemCounted>(item);
                    var start = Board.Positions.GetCellCenterPosition(World.Get<PositionComponent>(item).Position, 0);
                    Board.Flights.AddGoalBolide(new(goal.Index, kind, null, start));
                }
        }
    }
}
