using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Library;

/// Something bought with what the player holds.
public sealed record PurchaseInfo(Reward Cost, Reward Reward);

/// The extras when more moves are bought in a level. No cost and no items in the empty record of an unknown purchase.
public sealed record AdvancedPurchaseInfo(Reward? Cost, int Moves, PurchaseFieldItem[]? FieldItems);

/// Board items to place: "rocket", "bomb", "diskoBall" or "fly", and how many.
public sealed record PurchaseFieldItem(string Name, int Count)
{
    /// Reads [{"rocket": 2, "bomb": 1}, {"rocket": 1}]: three entries, nothing is merged.
    internal static PurchaseFieldItem[]? Read(Json json)
    {
        if (json.IsAbsentOrNull)
            return null;
        var items = new List<PurchaseFieldItem>();
        foreach (var element in json.Elements)
            foreach (var (name, count) in element.Members)
                items.Add(new(name, count.AsInt()));
        return [.. items];
    }
}

/// Kinds of board item that come with bought moves or with an event's step.
public enum RebuyRewardType
{
    None,
    Rocket,
    Bomb,
    RainbowBomb,
    Plane,
}

public sealed class LibPurchase : DesignTable<PurchaseInfo>
{
    static readonly AdvancedPurchaseInfo NoExtras = new(null, 0, null);

    readonly Dictionary<int, AdvancedPurchaseInfo> advancedInfo = [];

    public bool SellsMoves(int purchaseId) => advancedInfo.ContainsKey(purchaseId);

    public AdvancedPurchaseInfo GetAdvancedPurchases(int purchaseId)
    {
        if (advancedInfo.TryGetValue(purchaseId, out var info))
            return info;
        Log.Error($"GetAdvancedPurchases: no item for purchase id {purchaseId}");
        return NoExtras;
    }

    internal void Read(DesignDocument document, string table)
    {
        Clear();
        advancedInfo.Clear();
        document.EachRecord(table, json =>
        {
            var id = json["purchaseId"].AsInt();
            var cost = RewardReader.Read(json["cost"]);
            Add(id, new(cost, RewardReader.Read(json["reward"])));
            if (json["advancedReward"] is { IsAbsentOrNull: false } extras)
                advancedInfo.Add(id, new(cost, extras["move"].AsInt(), PurchaseFieldItem.Read(extras["fieldItems"])));
        });
    }
}
