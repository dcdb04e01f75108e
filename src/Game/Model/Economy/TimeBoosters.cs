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
