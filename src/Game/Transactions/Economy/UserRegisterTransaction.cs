using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// Gives a new player something to begin with.
public sealed class UserRegisterTransaction : BaseTransaction
{
    [Inject] readonly IPayableMutable payable = null!;
    [Inject] readonly LibRule lib = null!;

    protected internal override bool IsValid()
    {
        if (!payable.IsEmpty)
            return false;
        if (lib.StartReward.IsEmpty)
            Log.Error("Invalid registration Reward: rule.json gives no newUserReward");
        return !lib.StartReward.IsEmpty;
    }

    protected override void ClassSpecificExecute() => payable.ApplyReward(lib.StartReward);
    protected override void RegisterParams() => LogInfo(("reward", lib.StartReward));
}
