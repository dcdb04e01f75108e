using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Match3;

public enum StoredType { Statistic, Goal }

/// How many were collected of a kind, or what was left of a goal.
public readonly record struct M3CollectInfo(int Id, int Count, StoredType Type);

/// The figures of one try at a level, for its result. Setting a number again replaces it.
public interface IM3Statistic
{
    void Add(int id, int value);
    void AddGoal(int goalType, int left);
    void Clear();
    /// What was collected, then what was left, each in the order in which it was set.
    List<M3CollectInfo> GetData();
}

public sealed class M3Statistic : IM3Statistic
{
    readonly OrderedDictionary<int, int> storage = [], goalStorage = [];

    public void Add(int id, int value) => storage[id] = value;

    public void AddGoal(int goalType, int left)
    {
        if (goalType == 0)
            Log.Error("Goal analytic not configured");
        goalStorage[goalType] = left;
    }

    public void Clear()
    {
        storage.Clear();
        goalStorage.Clear();
    }

    public List<M3CollectInfo> GetData() =>
    [
        .. storage.Select(entry => new M3CollectInfo(entry.Key, entry.Value, StoredType.Statistic)),
        .. goalStorage.Select(entry => new M3CollectInfo(entry.Key, entry.Value, StoredType.Goal)),
    ];
}
