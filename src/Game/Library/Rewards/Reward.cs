using System.Collections.Immutable;

namespace Cloudlift.Game.Library;

/// Items and how many of each: what a player gets, or what something costs.
/// Those of the design tables are shared by everybody and refuse to be changed: take a copy.
public sealed class Reward : IRewardMutable
{
    public const int GemsId = 1;
    public const int GoldId = 3;
    public const int HeartsId = 4;
    public const int EnergyId = 8;

    internal static readonly Reward Nothing = new() { isShared = true };
    internal static readonly Reward NoCollection = new() { IsCollection = true, isShared = true };

    // A handful of entries: walking them is faster than hashing, and keeps their order.
    ImmutableArray<KeyValuePair<int, int>> entries = [];
    bool isShared;

    Reward() { }

    /// The (item id, amount) entries as they are now, in the order in which they were first added.
    public ImmutableArray<KeyValuePair<int, int>> Each => entries;

    /// The reward is made of collection items.
    public bool IsCollection { get; private set; }

    /// Amounts that sum up to nothing, whatever entries there are.
    public bool IsEmpty
    {
        get
        {
            var sum = 0;
            foreach (var (_, amount) in entries)
                sum += amount;
            return sum == 0;
        }
    }

    /// How many entries have an amount above 0.
    public int Count
    {
        get
        {
            var count = 0;
            foreach (var (_, amount) in entries)
                if (amount > 0)
                    count++;
            return count;
        }
    }

    public int this[int itemId]
    {
        get => Find(itemId) is var index and >= 0 ? entries[index].Value : 0;
        set
        {
            RequireOwn();
            var index = Find(itemId);
            entries = index < 0 ? entries.Add(new(itemId, value)) : entries.SetItem(index, new(itemId, value));
        }
    }

    /// An entry exists, even one with the amount 0.
    public bool Contains(int itemId) => Find(itemId) >= 0;

    public int GetSoftCurrency() => this[GoldId];
    public int GetHardCurrency() => this[GemsId];
    public int GetStarsCurrency() => this[EnergyId];

    public bool IsEqual(Reward other)
    {
        if (Count != other.Count)
            return false;
        foreach (var (itemId, amount) in entries)
            if (!other.Contains(itemId) || other[itemId] != amount)
                return false;
        return true;
    }

    public void Clear()
    {
        RequireOwn();
        entries = [];
    }

    void IRewardMutable.Add(int itemId, int amount) => this[itemId] += amount;

    void IRewardMutable.Remove(int itemId)
    {
        RequireOwn();
        entries = entries.RemoveAll(entry => entry.Key == itemId);
    }

    void IRewardMutable.SetIsCollection(bool isCollection)
    {
        RequireOwn();
        IsCollection = isCollection;
    }

    public override string ToString() => string.Join(", ", entries.Select(entry => $"[{entry.Key}, {entry.Value}]"));

    public static Reward CreateEmpty() => new();
    public static Reward CreateWithItem(int itemId, int amount) => new() { [itemId] = amount };
    public static Reward CreateForCollection() => new() { IsCollection = true };
    public static Reward CreateWithSoftCurrency(int amount) => CreateWithItem(GoldId, amount);
    public static Reward CreateWithHardCurrency(int amount) => CreateWithItem(GemsId, amount);

    public static Reward CreateWithItems(IEnumerable<KeyValuePair<int, int>> items)
    {
        var reward = new Reward();
        foreach (var (itemId, amount) in items)
            reward[itemId] = amount;
        return reward;
    }

    /// A copy of the entries; that it was a collection reward is not copied.
    public static Reward CreateWithReward(Reward reward) => new() { entries = reward.entries };

    /// For a design table that has just read the reward.
    internal Reward Share()
    {
        isShared = true;
        return this;
    }

    /// The second reward's items come first, then what only the first one has.
    public static Reward operator +(Reward a, Reward b)
    {
        var sum = CreateWithReward(b);
        foreach (var (itemId, amount) in a.entries)
            sum[itemId] += amount;
        return sum;
    }

    public static Reward operator *(Reward reward, int factor)
    {
        var product = CreateWithReward(reward);
        foreach (var (itemId, amount) in reward.entries)
            product[itemId] = amount * factor;
        return product;
    }

    public static Reward operator *(int factor, Reward reward) => reward * factor;

    void RequireOwn()
    {
        if (isShared)
            throw new InvalidOperationException($"The reward {this} belongs to a design table and can't be changed: take a copy");
    }

    int Find(int itemId)
    {
        for (var index = 0; index < entries.Length; index++)
            if (entries[index].Key == itemId)
                return index;
        return -1;
    }
}
