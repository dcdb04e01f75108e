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
                Send(item);
    }

    /// For an item that goes without being collected.
    internal void Send(Entity item)
    {
        foreach (var entity in goals)
        {
            var goal = World.Get<MissionGoalComponent>(entity);
            var kind = Goals.KindOf(goal);
            if (!Is(item, kind) || World.Has<ItemCounted>(item))
                continue;
            World.Add<ItemCounted>(item);
            var start = Board.Positions.GetCellCenterPosition(World.Get<PositionComponent>(item).Position, 0);
            // A picture out of the ground flies itself, anything else as its goal's icon.
            Board.Flights.AddGoalBolide(new(goal.Index, kind, World.Has<FieldLowLevelItemComponent>(item) ? Board.Views[item] : null, start));
        }
    }

    /// Combos and swaps take the kind's component away from a bomb before it goes.
    bool Is(Entity item, ComponentType kind) => World.Has(item, kind) || (World.TryGet<BombTypeComponent>(item, out var bomb) && ItemKinds.Of(bomb.Kind).Type == kind);
}
