using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// One goal as windows show it. The kind is null for a goal that the level doesn't have.
public readonly record struct GoalStateInfo(ComponentType? ItemType, int Amount, int InitialAmount, bool IsDone);

/// The goals of a board for the windows over it.
public static class M3GoalsHelper
{
    public static int GoalsCount(Board board) => board.ItemTypes.Goals.Count;

    public static GoalStateInfo GetGoalStateInfo(Board board, int index)
    {
        var (world, goals) = (board.World, board.ItemTypes.Goals);
        if (index < 0 || index >= goals.Count)
        {
            Log.Error($"{world.Frame}: Goal type not found at {index}.");
            return default;
        }
        var goal = world.Query(Match.All<MissionGoalComponent>().And(goals[index])).First;
        if (goal.IsNull)
        {
            Log.Error($"{world.Frame}: Goal '{goals[index].Name}' not found at {index}.");
            return new(goals[index], 0, 0, false);
        }
        return new(goals[index], world.Get<GoalAmountComponent>(goal).Value,
            world.Get<GoalInitialAmountComponent>(goal).Value, world.Has<MissionGoalDone>(goal));
    }
}
