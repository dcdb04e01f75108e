using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Counts what is left of mist or foam for its goal, whatever number the level names.
public sealed class TopEffectGoalSystem<TKind> : BoardSystem
{
    Query goals = null!, left = null!;

    protected override void Created()
    {
        RequireMainLoop();
        goals = Require<MissionGoalComponent, MissionGoalActive, GoalAmountComponent, TKind>();
        left = Find(Match.All<TKind, FieldTopEffectComponent, PositionComponent>().None<DestroyOnNextUpdateComponent, DestructionComponent>());
    }

    protected override void Update(float delta)
    {
        var goal = goals.First;
        if (World.Get<GoalAmountComponent>(goal).Value == left.Count)
            return;
        World.Get<GoalAmountComponent>(goal).Value = left.Count;
        World.Get<AnalyticGoalComponent>(goal).GoalLeft = left.Count;
        Board.Mission.OnGoalsChanged(World.Get<MissionGoalComponent>(goal).Index, left.Count);
    }
}
