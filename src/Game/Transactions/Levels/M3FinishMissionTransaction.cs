using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// A match-3 level ends. A victory pays and leads on to the next level; a defeat costs a heart.
public sealed class M3FinishMissionTransaction : BaseTransaction
{
    [Inject] readonly IPayableMutable payable = null!;
    [Inject] readonly LibMissions libMission = null!;
    [Inject] readonly IMissionInternal infoMission = null!;
    [Inject] readonly ITransactionController transactionController = null!;

    int level;
    bool isVictory;
    int remainMoves;
    int remainBoosters;
    int bonusStars;
    string reason = "";
    IReadOnlyList<M3CollectInfo> endStateData = [];
    IReadOnlyList<LibEventInstance> activeEvents = [];

    Reward cost = Reward.CreateEmpty();
    Reward reward = Reward.CreateEmpty();

    /// The victory is still being celebrated: an M3VictoryBonusTransaction follows.
    public bool HasBonusToCome { get; set; }

    /// False when there is no heart to lose. Read it after the transaction was started.
    public bool Result { get; private set; }

    /// Bonus stars are paid as energy.
    public static M3FinishMissionTransaction Create(
        int level, int remainMoves, bool isVictory, int remainBoosters, int bonusStars, IReadOnlyList<M3CollectInfo> statistics, string reason,
        IReadOnlyList<LibEventInstance> activeEvents) => new()
    {
        level = level, remainMoves = remainMoves, isVictory = isVictory, remainBoosters = remainBoosters, bonusStars = bonusStars,
        endStateData = statistics, reason = reason, activeEvents = activeEvents,
        cost = isVictory ? Reward.CreateEmpty() : Reward.CreateWithItem(Reward.HeartsId, 1),
    };

    public static M3FinishMissionTransaction Create(
        int level, int remainMoves, bool isVictory, IReadOnlyList<M3CollectInfo> statistics, string reason, IReadOnlyList<LibEventInstance> activeEvents) =>
        Create(level, remainMoves, isVictory, 0, 0, statistics, reason, activeEvents);

    protected internal override bool IsValid() => Result = payable.CheckCost(cost);

    protected internal override ICommand? CreateCommand(string hash) =>
        new FinishMissionCommand(level, isVictory, remainMoves, remainBoosters, bonusStars, hash, endStateData, reason) { IsFinal = !HasBonusToCome };

    protected override void ClassSpecificExecute()
    {
        if (isVictory)
            reward = (libMission[level]?.TotalReward ?? Reward.CreateEmpty()) + Reward.CreateWithItem(Reward.EnergyId, bonusStars);
        payable.ApplyCost(cost);
        payable.ApplyReward(reward);
        infoMission.MissionFinish(isVictory);
        foreach (var instance in activeEvents)
            transactionController.TryTransaction(
                isVictory ? EventM3WinstreakWinTransaction.Create(instance.Id) : EventM3LooseTransaction.Create(instance.Id), $"event {instance.Id}");
    }

    protected override void RegisterParams() => LogInfo(("level", level), ("win", isVictory), ("reward", reward), ("cost", cost), ("remain", remainMoves));
}
