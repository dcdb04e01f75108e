/*
 * Turns active goals whose amount has fallen below 1 into done ones, and tells the mission when no
 * active goal is left.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Closes goals that are reached, and tells when none is open any more.
public sealed class GoalStateSystem : BoardSystem
{
    Query activeGoals = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<MissionGoalComponent>();
        activeGoals = Find(Match.All<MissionGoalActive, GoalAmountComponent>().None<GoalMoveComponent>());
    }

    protected override void Update(float delta)
    {
        foreach (var goal in activeGoals)
            if (World.Get<GoalAmountComponent>(goal).Value < 1)
            {
                World.Remove<MissionGoalActive>(goal);
                World.Add<MissionGoalDone>(goal);
            }
        // Asked after the loop, so that closing the last goal is reported in the same update.
        if (activeGoals.IsEmpty)
            Board.Mission.OnGoalsDone();
    }
}
