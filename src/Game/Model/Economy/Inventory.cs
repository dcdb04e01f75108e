using Cloudlift.Game.Library;

namespace Cloudlift.Game.Model;

/// One item for display: what is asked for, and what the player has of it. Chapter is the item's episode.
public readonly record struct ItemInfo(int ItemId, string? AssetName, int Need, int Have, int Chapter);

/// The items that the player holds.
public interface IInventory
{
    event Action<VisitorCase>? OnInventoryChanged;

    /// 0 for an item never held.
    int this[int itemId] { get; }

    IEnumerable<KeyValuePair<int, int>> Each { get; }

    /// All of it is held. Hearts are not looked at.
    bool CheckCost(Reward cost);

    ItemInfo CreateItem(int itemId, int need);

    /// One for each entry that is not 0.
    ItemInfo[] CreateItemsFromReward(Reward reward);
}

public interface IInventoryMutable : IInventory
{
    /// Takes all of it, or nothing and answers false.
    bool ApplyCost(Reward cost);
    void ApplyReward(Reward reward);
    bool IsEmpty { get; }
}
