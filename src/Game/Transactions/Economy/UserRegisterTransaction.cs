using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// Gives a new player something to begin with, once: the save itself tells whether it has held any of it. So each new save gets it,
/// also that of a player who begins anew, and nobody who has merely spent everything.
public sealed class UserRegisterTransaction : BaseTransaction
{
    [Inject] readonly IPayableMutable payable = null!;
    [Inject] readonly LibRule lib = null!;

    protected internal override bool IsValid()
    {
        if (!payable.HasNeverHeld(WhatTells(lib.StartReward)))
            return false;
        if (lib.StartReward.IsEmpty && payable.IsEmpty)
            Log.Error("Invalid registration Reward: rule.json gives no newUserReward");
        return !lib.StartReward.IsEmpty;
    }

    /// Levels pay money, so having some says nothing, unless the gift is nothing else.
    static Reward WhatTells(Reward gift)
    {
        var things = Reward.CreateWithItems(gift.Each.Where(entry => entry.Key is not (Reward.GoldId or Reward.EnergyId)));
        return things.IsEmpty ? gift : things;
    }

    protected override void ClassSpecificExecute() => payable.ApplyReward(lib.StartReward);
    protected override void RegisterParams() => LogInfo(("reward", lib.StartReward));
}
