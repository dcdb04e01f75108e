namespace Cloudlift.Game.Library;

/// Reads {"item": [{"id": 20, "amount": 2}], "gold": 100, "gems": 1, "hearts": 1, "energy": 1}.
public static class RewardReader
{
    /// Sums of many must still be a number.
    const int MostOfOne = 1_000_000;

    static readonly (string Name, int ItemId)[] Currencies =
    [
        ("gold", Reward.GoldId),
        ("gems", Reward.GemsId),
        ("hearts", Reward.HeartsId),
        ("energy", Reward.EnergyId),
    ];

    public static Reward Read(Json json)
    {
        if (json.IsAbsent)
            return Reward.Nothing;
        var reward = Reward.CreateEmpty();
        foreach (var item in json["item"].Elements)
        {
            item.RequireObject();
            AddOnce(reward, item["id"].AsInt(), AmountOf(item["amount"]));
        }
        foreach (var (name, itemId) in Currencies)
            if (json[name] is { IsAbsent: false } amount)
                AddOnce(reward, itemId, AmountOf(amount));
        return reward.Share();
    }

    /// The "collection" part of the same object: {"collection": [{"id": 1001, "amount": 1}]}.
    public static Reward ReadCollection(Json json)
    {
        var pieces = json["collection"];
        if (pieces.IsAbsent)
            return Reward.NoCollection;
        var reward = Reward.CreateForCollection();
        foreach (var item in pieces.Elements)
        {
            item.RequireObject();
            reward[item["id"].AsInt()] += AmountOf(item["amount"]);
        }
        return reward.Share();
    }

    /// A price below 0 would pay the player.
    static int AmountOf(Json amount) => amount.AsInt(0, MostOfOne);

    static void AddOnce(Reward reward, int itemId, int amount)
    {
        if (reward.Contains(itemId))
            throw new FormatException($"a reward names item {itemId} twice");
        reward[itemId] = amount;
    }
}
