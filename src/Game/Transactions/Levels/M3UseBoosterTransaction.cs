using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// A booster is used in the middle of a match-3 level.
public sealed class M3UseBoosterTransaction : BaseTransaction
{
    [Inject] readonly IPayableMutable payable = null!;

    int level;
    Reward cost = null!;
    int movesSpent;

    /// False when the player has none. Read it after the transaction was started.
    public bool Result { get; private set; }

    public static M3UseBoosterTransaction Create(int level, Reward cost, int movesSpent) => new() { level = level, cost = cost, movesSpent = movesSpent };

    protected internal override bool IsValid() => Result = payable.CheckCost(cost);
    protected internal override ICommand? CreateCommand(string hash) => new UseBoosterCommand(level, cost, movesSpent, hash);
    protected override void ClassSpecificExecute() => payable.ApplyCost(cost);
    protected override void RegisterParams() => LogInfo(("level", level), ("cost", cost));
}
