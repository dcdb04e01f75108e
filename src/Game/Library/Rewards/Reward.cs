namespace Cloudlift.Game.Library;

/// Items and how many of each: what a player gets, or what something costs.
/// Tables hand out their own rewards; only change one that you made.
public sealed class Reward : IRewardMutable
{
    public const int GemsId = 1;
    public const int GoldId = 3;
    public const int HeartsId = 4;
    public const int EnergyId = 8;

    // A handful of entries: walking them is faster than hashing, and keeps their order.
    readonly List<KeyValuePair<int, int>> entries = [];

    Reward() { }

    /// The (item id, amount) entries, in the order in which they were first added.
    public IReadOnlyList<KeyValuePair<int, int>> Each => entries;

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
            var index = Find(itemId);
            if (index < 0)
                entries.Add(new(itemId, value));
            else
                entries[index] = new(itemId, value);
        }
    }

    /// An entry exists, even one with the amount 0.
    public bool Contains(int itemId) => Find(itemId) >= 0;

    public int GetItemCount(int itemId) => this[itemId];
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

    public void Clear() => entries.Clear();

    void IRewardMutable.Add(int itemId, int amount) => this[itemId] += amount;

    void IRewardMutable.Remove(int itemId)
    {
        if (Find(itemId) is var index and >= 0)
            entries.RemoveAt(index);
    }

    void IRewardMutable.SetIsCollection(bool isCollection) => IsCollection = isCollection;

    public override string ToString() => string.Join(", ", entries.Select(entry => $"[{entry.Key}, {entry.Value}]"));

    public static Reward CreateEmpty() => new();
    public static Reward CreateWithItem(int itemId, int amount) => new() { [itemId] = amount };
    public static Reward CreateForCollection() => new() { IsCollection = true };
    public static Reward CreateWithSoftCurrency(int amount) => CreateWithItem(GoldId, amount);
    public static Reward CreateWithHardCurrency(int amount) => CreateWithItem(GemsId, amount);
    public static Reward CreateWithJson(Json json) => RewardReader.Read(json);

    public static Reward CreateWithItems(IEnumerable<KeyValuePair<int, int>> items)
    {
        var reward = new Reward();
        foreach (var (itemId, amount) in items)
            reward[itemId] = amount;
        return reward;
    }

    /// A copy of the entries; that it was a collection reward is not copied.
    public static Reward CreateWithReward(Reward reward) => CreateWithItems(reward.entries);

    /// The second reward's items come first, then what only the first one has.
    public static Reward operator +(Reward a, Reward b)
    {
        var sum = new Reward();
        foreach (var (itemId, amount) in b.entries)
            sum.entries.Add(new(itemId, amount + a[itemId]));
        foreach (var (itemId, amount) in a.entries)
            if (!b.Contains(itemId))
                sum.entries.Add(new(itemId, amount));
        return sum;
    }

    public static Reward operator *(Reward reward, int factor)
    {
        var product = new Reward();
        foreach (var (itemId, amount) in reward.entries)
            product.entries.Add(new(itemId, amount * factor));
        return product;
    }

    public static Reward operator *(int factor, Reward reward) => reward * factor;

    int Find(int itemId)
    {
        for (var index = 0; index < entries.Count; index++)
            if (entries[index].Key == itemId)
                return index;
        return -1;
    }
}
