using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;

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

/// The count of item 4, hearts, is a running sum of what was won and spent, and may be negative: Hearts knows the true number.
public sealed class Inventory(Storage database) : BaseModel, IInventoryMutable
{
    [Inject] readonly LibItems libItems = null!;

    readonly InventoryStorage storage = new(database);

    public event Action<VisitorCase>? OnInventoryChanged;

    public override void Init()
    {
        storage.Fill();
        database.Undo.TakenBack += () => OnInventoryChanged.Tell(new(VisitorFlags.None)); // only to be shown again
    }

    public bool WasEverHeld(int itemId) => storage.items.ContainsKey(itemId);

    public int this[int itemId] => storage.items.TryGetValue(itemId, out var count) ? count : 0;

    public IEnumerable<KeyValuePair<int, int>> Each => storage.items;

    public bool IsEmpty
    {
        get
        {
            foreach (var (_, count) in storage.items)
                if (count >= 1)
                    return false;
            return true;
        }
    }

    public bool CheckCost(Reward cost)
    {
        foreach (var (itemId, amount) in cost.Each)
            if (itemId != Reward.HeartsId && amount > this[itemId])
                return false;
        return true;
    }

    public bool ApplyCost(Reward cost)
    {
        if (!CheckCost(cost))
            return false;
        Add(cost, -1);
        return true;
    }

    public void ApplyReward(Reward reward) => Add(reward, 1);

    void Add(Reward items, int sign)
    {
        // Whoever is given too much has as much as can be counted, and no debts.
        foreach (var (itemId, amount) in items.Each)
            storage.items[itemId] = (int)Math.Clamp(this[itemId] + (long)sign * amount, int.MinValue, int.MaxValue);
        OnInventoryChanged.Tell(new(VisitorFlags.Item));
    }

    public ItemInfo CreateItem(int itemId, int need)
    {
        var item = libItems[itemId];
        return new(itemId, item.AssetName, need, this[itemId], item.Chapter);
    }

    public ItemInfo[] CreateItemsFromReward(Reward reward) =>
        [.. reward.Each.Where(entry => entry.Value != 0).Select(entry => CreateItem(entry.Key, entry.Value))];
}
