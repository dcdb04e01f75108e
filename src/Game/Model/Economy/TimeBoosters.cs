using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Model;

/// Boosters that make an item free for a while. They are asked for by the item that is free, not by their own.
public interface ITimeBoosters
{
    /// Seconds left, 0 when none runs.
    long GetBoosterCooldown(int itemId);
    bool IsBoosterActive(int itemId);

    /// The items that are free now.
    IEnumerable<int> EachActiveId { get; }

    /// The booster that makes this item free, or 0.
    int GetTimeBoosterId(int itemId);
}

public interface ITimeBoostersMutable : ITimeBoosters
{
    /// Starts or prolongs a booster; false when the item is none.
    bool TryAddTimeBooster(int boosterId, int amount);
}

public sealed class TimeBoosters(Storage storage) : BaseModel, ITimeBoostersMutable
{
    [Inject] readonly LibRule libRule = null!;
    [Inject] readonly CommandTimer clock = null!;

    readonly TimeBoosterStorage storage = new(storage);

    LocalDictionary<int, long> EndTimes => storage.scenes; // by the item that is free

    public override void Init() => storage.Fill();

    public bool TryAddTimeBooster(int boosterId, int amount)
    {
        if (!libRule.TimeBoostersMap.TryGetValue(boosterId, out var itemId))
            return false;
        var now = clock.GetRightSeconds();
        var start = EndTimes.TryGetValue(itemId, out var end) ? Math.Max(end, now) : now;
        EndTimes[itemId] = start + (long)libRule.TimeBoosters.GetValueOrDefault(boosterId) * amount;
        return true;
    }

    public long GetBoosterCooldown(int itemId)
    {
        if (!EndTimes.TryGetValue(itemId, out var end))
            return 0;
        var left = end - clock.GetRightSeconds();
        if (left >= 0)
            return left;
        EndTimes.Remove(itemId);
        return 0;
    }

    public bool IsBoosterActive(int itemId) => EndTimes.TryGetValue(itemId, out var end) && clock.GetRightSeconds() < end;

    public IEnumerable<int> EachActiveId
    {
        get
        {
            var now = clock.GetRightSeconds();
            return [.. EndTimes.Where(entry => now < entry.Value).Select(entry => entry.Key)];
        }
    }

    public int GetTimeBoosterId(int itemId)
    {
        foreach (var (boosterId, freeItemId) in libRule.TimeBoostersMap)
            if (freeItemId == itemId)
                return boosterId;
        return 0;
    }
}
