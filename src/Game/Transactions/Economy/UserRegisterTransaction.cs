using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// Gives a new player something to begin with, once. Who has played before without it gets it too.
public sealed class UserRegisterTransaction : BaseTransaction
{
    [Inject] readonly IPayableMutable payable = null!;
    [Inject] readonly LibRule lib = null!;

    protected internal override bool IsValid()
    {
        if (!payable.IsEmpty && !payable.HasNeverHeld(WithoutMoney(lib.StartReward)))
            return false;
        if (lib.StartReward.IsEmpty)
            Log.Error("Invalid registration Reward: rule.json gives no newUserReward");
        return !lib.StartReward.IsEmpty;
    }

    /// Levels pay money, so having some says nothing.
    static Reward WithoutMoney(Reward reward) => Reward.CreateWithItems(reward.Each.Where(entry => entry.Key is not (Reward.GoldId or Reward.EnergyId)));

    protected override void ClassSpecificExecute() => payable.ApplyReward(lib.StartReward);
    protected override void RegisterParams() => LogInfo(("reward", lib.StartReward));
}
