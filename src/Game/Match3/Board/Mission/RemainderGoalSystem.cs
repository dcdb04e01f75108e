using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Counts on the board what is left for a goal, whatever number the level names.
/// <typeparam name="TKind">what the goal asks for</typeparam>
public abstract class RemainderGoalSystem<TKind>(Match remainder) : BoardSystem
{
    Query goals = null!, left = null!;

    protected override void Created()
    {
        RequireMainLoop();
        goals = Require<MissionGoalComponent, MissionGoalActive, GoalAmountComponent, TKind>();
        left = Find(remainder);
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
