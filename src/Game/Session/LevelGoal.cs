using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Session;

/// A goal as windows show it.
public readonly record struct LevelGoal(string Picture, int Amount, int InitialAmount, bool IsDone)
{
    /// So little is missing that it could have been won.
    public bool IsClose => Amount * 4 <= InitialAmount;

    /// At least one as long as it isn't reached.
    public int Missing => IsDone ? 0 : Math.Max(1, Amount);

    public static LevelGoal[] Of(LevelXml level) =>
        [.. level.LevelGoals.Select(goal => new LevelGoal(PictureOf(goal.ItemType), goal.Count, goal.Count, false))];

    public static LevelGoal[] Of(Board board)
    {
        var goals = new LevelGoal[M3GoalsHelper.GoalsCount(board)];
        for (var index = 0; index < goals.Length; index++)
        {
            var goal = M3GoalsHelper.GetGoalStateInfo(board, index);
            goals[index] = new(PictureOf(board.Level.LevelGoals[index].ItemType), goal.Amount, goal.InitialAmount, goal.IsDone);
        }
        return goals;
    }

    static string PictureOf(VisualTags kind) => ItemSheets.Kinds.Of(kind).IconPicture;
}
