using System.Globalization;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Windows;

/// Gives everything for nothing, so that developers can try the bank. The bank says on the screen that this one is open.
public sealed class TestStore : IStore
{
    [Inject] readonly LibBillings libBillings = null!;
    [Inject] readonly ITransactionController transactions = null!;

    public event Action<string>? OnPurchased, OnPurchaseFailed;

    public bool IsOnline => true;

    public string PriceOf(string productId) =>
        libBillings.GetBillingByProductId(productId) is { } offer ? string.Create(CultureInfo.InvariantCulture, $"${offer.BillingId % 10 - 0.01:0.00}") : "";

    public void Buy(string productId)
    {
        var purchase = PurchaseTransaction.Create(Reward.CreateEmpty(), libBillings.GetBillingByProductId(productId)?.BillingReward ?? Reward.CreateEmpty(), 0);
        transactions.StartTransaction(purchase);
        (purchase.Result ? OnPurchased : OnPurchaseFailed)?.Invoke(productId);
    }
}
