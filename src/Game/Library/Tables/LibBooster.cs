namespace Cloudlift.Game.Library;

public enum BoosterPlace
{
    /// Chosen before a level.
    EnterMission,

    /// Used while playing.
    InGame,
}

/// ItemId is what the player holds of it, PurchaseId what buys more.
public sealed record BoosterInfo(int PurchaseId, BoosterType BoosterId, BoosterPlace BoosterPlace, int ItemId);

/// The boosters by their item id.
public sealed class LibBooster : DesignTable<BoosterInfo>
{
    int[] enterMissionBoosters = [];

    /// Every booster's item id.
    public OrderedDictionary<int, BoosterInfo>.KeyCollection Keys => Ids;

    /// The item ids of those offered before a level.
    public IReadOnlyList<int> EnterMissionBoosters => enterMissionBoosters;

    public OrderedDictionary<int, BoosterInfo>.ValueCollection BoostersInfo => EachItem;

    /// 0 when no booster is of that type.
    public int ItemIdByBoosterType(BoosterType type)
    {
        foreach (var booster in EachItem)
            if (booster.BoosterId == type)
                return booster.ItemId;
        return 0;
    }

    internal void Read(DesignDocument document, string table)
    {
        Clear();
        document.EachRecord(table, json =>
        {
            var place = json["boostType"].AsNodeText() switch
            {
                "enter" => BoosterPlace.EnterMission,
                "ingame" => BoosterPlace.InGame,
                var other => throw new FormatException("unknown boost type " + other),
            };
            var booster = new BoosterInfo(json["purchaseId"].AsInt(), ItemNameHelper.TypeByName(json["asset"].AsText()), place, json["itemId"].AsInt());
            Add(booster.ItemId, booster);
        });
        enterMissionBoosters = [.. EachItem.Where(booster => booster.BoosterPlace == BoosterPlace.EnterMission).Select(booster => booster.ItemId)];
    }
}
