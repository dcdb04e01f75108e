using Cloudlift.Game.Library;

namespace Cloudlift.Game.Model;

/// The lives that match-3 levels cost. They come back one by one with time; that is counted whenever somebody
/// reads them, so reading may raise the event.
public interface IHearts
{
    event Action? OnEnergyChanged;

    int Energy { get; }

    /// Seconds since the last heart was counted.
    long EnergyCooldown { get; }
}

public interface IHeartsMutable : IHearts
{
    /// Fills them up.
    void EnergyReset();
    void ApplyReward(int amount);
    void ApplyCost(Reward cost);

    /// Takes that many, or none and answers false.
    bool SpentEnergy(int amount);

    /// A level runs that takes a heart if the game ends in the middle.
    void NeedSpendEnergy(bool isOwed);
}
