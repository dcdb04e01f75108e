namespace Cloudlift.Game.Library;

/// One offer of the shop. A record made with just a function is one of the shop window's own tiles.
public sealed record BillingData
{
    public enum BillingType { Normal, Bundle }

    public enum BadgeType { None, BestOffer, PlayersChoice }

    public enum ItemFunction
    {
        Normal,

        /// Opens the full list.
        More,
        Free,
    }

    public int BillingId { get; init; }
    public BillingType Type { get; init; }
    public bool ShowOnFirstPage { get; init; }
    public BadgeType Badge { get; init; }
    public Reward? BillingReward { get; init; }

    /// The offer's name in the platform's store.
    public string? ProductId { get; init; }
    public string? Icon { get; init; }

    /// The key of its title.
    public string? Name { get; init; }
    public ItemFunction Function { get; init; }

    public override string ToString() =>
        $"[Library] Billing id: {BillingId}, type: {Type}, reward: {BillingReward}, product: {ProductId}, icon: {Icon}, name: {Name}";
}

public sealed class LibBillings : DesignTable<BillingData>
{
    public OrderedDictionary<int, BillingData>.ValueCollection BillingsList => EachItem;

    public BillingData? GetBilling(int billingId) => this[billingId];

    public BillingData? GetBillingByProductId(string productId)
    {
        foreach (var billing in EachItem)
            if (billing.ProductId == productId)
                return billing;
        return null;
    }

    internal void Read(DesignDocument document, string table)
    {
        Clear();
        document.EachRecord(table, json =>
        {
            var billing = new BillingData
            {
                BillingId = json["id"].AsInt(),
                Type = json["type"].AsText() switch
                {
                    "normal" => BillingData.BillingType.Normal,
                    "bundle" => BillingData.BillingType.Bundle,
                    var other => throw new FormatException("unknown billing type " + other),
                },
                ShowOnFirstPage = json["showOnFirstPage"].AsSwitch(),
                Badge = json["showBadge"].AsText() switch
                {
                    null or "" => BillingData.BadgeType.None,
                    "best_offer" => BillingData.BadgeType.BestOffer,
                    "players_choice" => BillingData.BadgeType.PlayersChoice,
                    var other => throw new FormatException("unknown billing badge type " + other),
                },
                BillingReward = RewardReader.Read(json["reward"]),
                ProductId = json["productId"].AsText(),
                Icon = json["imageName"].AsText(),
                Name = json["locale"].AsText(),
            };
            Set(billing.BillingId, billing);
        });
    }
}
