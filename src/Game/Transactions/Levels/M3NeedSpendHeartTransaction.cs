using Cloudlift.Engine.Injection;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// From the start of a match-3 level until its end a heart is owed: whoever quits in the middle pays it at the next start.
public sealed class M3NeedSpendHeartTransaction : BaseTransaction
{
    [Inject] readonly IPayableMutable payable = null!;

    bool needSpendHeart;

    public static M3NeedSpendHeartTransaction Create(bool needSpendHeart) => new() { needSpendHeart = needSpendHeart };

    protected internal override bool IsValid() => true;
    protected internal override ICommand? CreateCommand(string hash) => new NeedSpendHeartCommand(needSpendHeart, hash);
    protected override void ClassSpecificExecute() => payable.NeedSpendEnergy(needSpendHeart);
    protected override void RegisterParams() => LogInfo(("needSpendHeart", needSpendHeart));
}
