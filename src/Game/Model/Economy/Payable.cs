using Cloudlift.Game.Library;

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
}

/// For transactions only.
public interface IPayableMutable : IPayable
{
    /// Takes all of it, or nothing and answers false. What a booster makes free is removed from the cost given,
    /// so a cost of the design tables must be copied first.
    bool ApplyCost(Reward cost);
    void ApplyReward(Reward reward);

    /// A new player: no hearts, and of no item more than 0.
    bool IsEmpty { get; }

    /// A level runs that takes a heart if the game ends in the middle.
    void NeedSpendEnergy(bool isOwed);
}
