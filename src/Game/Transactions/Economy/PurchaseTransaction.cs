using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// Buys something with what the player holds.
public sealed class PurchaseTransaction : BaseTransaction
{
    [Inject] readonly IPayableMutable payable = null!;
    [Inject] readonly LibPurchase libPurchase = null!;
    [Inject] readonly CommandTimer clock = null!;
    [Inject(Optional = true)] readonly IExplorationAnalyticsController? analytics = null;

    int purchaseId;
    PurchaseInfo? purchase;

    /// It was bought. Read it after the transaction was started.
    public bool Result { get; private set; }

    /// What was bought. Read it after the transaction was started.
    public Reward Reward => purchase?.Reward ?? Reward.CreateEmpty();

    /// One of the design's purchases.
    public static PurchaseTransaction Create(int purchaseId) => new() { purchaseId = purchaseId };

    /// An offer of a window's own. Its id tells the server and the statistics what it was; 0 only the server.
    public static PurchaseTransaction Create(Reward cost, Reward reward, int purchaseId) => new() { purchaseId = purchaseId, purchase = new(cost, reward) };

    protected internal override void OnBind() => purchase ??= libPurchase[purchaseId];

    protected internal override bool IsValid()
    {
        if (purchase != null)
            return payable.CheckCost(purchase.Cost) && (purchase.Cost.IsEmpty || payable.HasRoomFor(purchase.Reward));
        Log.Error($"Invalid purchase id {purchaseId}");
        return false;
    }

    protected internal override ICommand? CreateCommand(string hash) => new PurchaseLibCommand(purchaseId, hash);

    protected override void ClassSpecificExecute()
    {
        if (!payable.ApplyCost(purchase!.Cost))
            return;
        payable.ApplyReward(purchase.Reward);
        if (purchaseId != 0)
            analytics?.ExplorationEvent(new AnalyticResourceBuy(purchaseId, clock.GetRightTime()));
        Result = true;
    }

    protected override void RegisterParams() => LogInfo(("purchaseId", purchaseId), ("cost", purchase!.Cost), ("reward", purchase.Reward));
}
