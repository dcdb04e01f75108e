using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Model;

/// What the player can pay with: items, hearts, and boosters that make some of them free.
public interface IPayable
{
    IInventory Inventory { get; }
    IHearts Refilable { get; }

    int GetItemAmount(int itemId);
    int GetHeartsAmount();
    bool HasHearts { get; }

    /// -1 while hearts are unlimited.
    int HeartsAmount { get; }

    /// Seconds that hearts stay unlimited; when they aren't, seconds since the last heart came.
    long HeartsCooldown { get; }

    /// One heart is enough, however many are asked for; everything else must be there in full.
    bool CheckCost(Reward cost);

    /// The first entry that can't be paid, alone; empty when all can.
    Reward FirstNotEnough(Reward cost);

    /// False when it would add nothing: there are only so many hearts, and they come by themselves.
    bool HasRoomFor(Reward reward);
}

/// For transactions only.
public interface IPayableMutable : IPayable
{
    /// Takes all of it but what a booster makes free, or nothing and answers false.
    bool ApplyCost(Reward cost);
    void ApplyReward(Reward reward);

    /// A new player: no hearts, and of no item more than 0.
    bool IsEmpty { get; }

    /// None of these was ever held, not even one that is spent by now.
    bool HasNeverHeld(Reward items);

    /// A level runs that takes a heart if the game ends in the middle: not while hearts are unlimited.
    void NeedSpendEnergy(bool isOwed);
}

public sealed class Payable(Storage storage) : BaseModel, IPayableMutable
{
    const int Unlimited = -1;

    [Inject] readonly ITimeBoostersMutable timeBoosters = null!;

    readonly Inventory inventory = new(storage);
    readonly Hearts hearts = new(storage);

    public override IEnumerable<BaseModel> Parts => [inventory, hearts];

    public IInventory Inventory => inventory;
    public IHearts Refilable => hearts;

    public int GetItemAmount(int itemId) => inventory[itemId];
    public int GetHeartsAmount() => hearts.Energy;
    public bool HasHearts => hearts.Energy > 0;
    public int HeartsAmount => timeBoosters.GetBoosterCooldown(Reward.HeartsId) != 0 ? Unlimited : hearts.Energy;
    public long HeartsCooldown => timeBoosters.GetBoosterCooldown(Reward.HeartsId) is var left and not 0 ? left : hearts.EnergyCooldown;
    public bool IsEmpty => hearts.Energy == 0 && inventory.IsEmpty;

    public bool CheckCost(Reward cost) => (!cost.Contains(Reward.HeartsId) || HasHearts) && inventory.CheckCost(cost);

    public Reward FirstNotEnough(Reward cost)
    {
        foreach (var (itemId, amount) in cost.Each)
            if (inventory[itemId] < amount || itemId == Reward.HeartsId && HeartsAmount < amount)
                return Reward.CreateWithItem(itemId, amount);
        return Reward.CreateEmpty();
    }

    public bool HasRoomFor(Reward reward) => !hearts.IsFull || reward.IsEmpty || reward.Each.Any(entry => entry.Key != Reward.HeartsId);

    public bool ApplyCost(Reward cost)
    {
        if (!CheckCost(cost))
            return false;
        var due = Reward.CreateWithItems(cost.Each.Where(entry => !timeBoosters.IsBoosterActive(entry.Key)));
        inventory.ApplyCost(due);
        hearts.ApplyCost(due);
        return true;
    }

    public void ApplyReward(Reward reward)
    {
        inventory.ApplyReward(reward);

        // Boosters begin to run and leave the inventory again.
        var started = Reward.CreateWithItems(reward.Each.Where(entry => timeBoosters.TryAddTimeBooster(entry.Key, entry.Value)));
        if (!started.IsEmpty)
            inventory.ApplyCost(started);

        var unlimitedHearts = timeBoosters.GetTimeBoosterId(Reward.HeartsId);
        foreach (var (itemId, amount) in reward.Each)
            if (itemId == Reward.HeartsId || itemId == unlimitedHearts)
                hearts.ApplyReward(amount);
    }

    public bool HasNeverHeld(Reward items) => !items.Each.Any(entry => inventory.WasEverHeld(entry.Key));

    public void NeedSpendEnergy(bool isOwed) => hearts.NeedSpendEnergy(isOwed && !timeBoosters.IsBoosterActive(Reward.HeartsId));
}
