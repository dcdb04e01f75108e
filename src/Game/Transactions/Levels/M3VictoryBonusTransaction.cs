using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// More is known of the victory that was saved last: the stars beyond those paid already are paid,
/// and the server hears of one victory with all that it brought.
public sealed class M3VictoryBonusTransaction : BaseTransaction
{
    [Inject] readonly IPayableMutable payable = null!;
    [Inject] readonly ICommandStorage journal = null!;

    int remainMoves;
    int remainBoosters;
    int bonusStars;
    bool isOver;
    IReadOnlyList<M3CollectInfo> endStateData = [];

    /// <param name="bonusStars">all of them; fewer than are paid take nothing back</param>
    /// <param name="isOver">no more can come</param>
    public static M3VictoryBonusTransaction Create(int remainMoves, int remainBoosters, int bonusStars, IReadOnlyList<M3CollectInfo> statistics, bool isOver) =>
        new() { remainMoves = remainMoves, remainBoosters = remainBoosters, bonusStars = bonusStars, endStateData = statistics, isOver = isOver };

    /// False when it comes too late: the player has done something else since, or another save has moved in.
    public bool Result { get; private set; }

    protected internal override bool IsValid() => Result = journal.Unfinished is FinishMissionCommand;

    protected override void ClassSpecificExecute()
    {
        var victory = (FinishMissionCommand)journal.Unfinished!;
        var stars = Math.Max(victory.BonusStars, bonusStars);
        payable.ApplyReward(Reward.CreateWithItem(Reward.EnergyId, stars - victory.BonusStars));
        journal.Correct(victory with
        {
            RemainMoves = remainMoves, RemainBoosters = remainBoosters, BonusStars = stars, EndData = endStateData, IsFinal = isOver,
        });
    }

    protected override void RegisterParams() => LogInfo(("stars", bonusStars), ("remain", remainMoves));
}
