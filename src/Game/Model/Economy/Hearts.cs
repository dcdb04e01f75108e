using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;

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

public sealed class Hearts(Storage database) : BaseModel, IHeartsMutable
{
    [Inject] readonly LibRule libRule = null!;
    [Inject] readonly CommandTimer clock = null!;

    readonly RefilableStorage storage = new(database);

    public event Action? OnEnergyChanged;

    public override void Init()
    {
        storage.Fill();
        database.Undo.TakenBack += () => OnEnergyChanged.Tell();
        if (Info is { needSpend: true } owing) // the game ended inside a level
            Info = owing with { needSpend = false, Amount = Math.Max(0, owing.Amount - 1) };
    }

    RefillInfo Info
    {
        get => storage.refilable.TryGetValue(Reward.HeartsId, out var info) ? info : default;
        set => storage.refilable[Reward.HeartsId] = value;
    }

    public int Energy
    {
        get
        {
            TryRefill();
            return Info.Amount;
        }
    }

    public long EnergyCooldown
    {
        get
        {
            TryRefill();
            return Info.lastRefillTs == 0 ? 0 : clock.GetRightSeconds() - Info.lastRefillTs;
        }
    }

    /// Counts the hearts that have come since the last time. One is due only after the full time has passed.
    void TryRefill()
    {
        if (libRule is not { Energy: { Capacity: > 0, RefillSpeed: > 0 } rule })
            return; // the library isn't loaded yet
        var (info, now) = (Info, clock.GetRightSeconds());
        var elapsed = now - info.lastRefillTs;
        // A clock that was ahead, by hours or years, makes nobody wait longer than for one heart.
        if (info.lastRefillTs == 0 || elapsed < 0)
        {
            Info = info with { lastRefillTs = now };
            return;
        }
        if (elapsed <= rule.RefillSpeed)
            return;
        var room = rule.Capacity - info.Amount; // below 0 when the design has made it smaller
        var due = (int)Math.Min(elapsed / rule.RefillSpeed, int.MaxValue);
        Change(due < room
            ? info with { Amount = info.Amount + due, lastRefillTs = info.lastRefillTs + (long)due * rule.RefillSpeed }
            : info with { Amount = rule.Capacity, lastRefillTs = now });
    }

    public void EnergyReset() => Fill(Capacity);

    public void ApplyReward(int amount) => Fill(Math.Min(Info.Amount + amount, Capacity));

    void Fill(int amount) => Change(new() { Amount = amount, lastRefillTs = clock.GetRightSeconds() });

    public bool IsFull => Energy >= Capacity;

    int Capacity => libRule.Energy.Capacity;

    public void ApplyCost(Reward cost)
    {
        foreach (var (itemId, amount) in cost.Each)
            if (itemId == Reward.HeartsId)
                SpentEnergy(amount);
    }

    public bool SpentEnergy(int amount)
    {
        if (Energy < amount)
            return false;
        Change(Info with { Amount = Info.Amount - amount });
        return true;
    }

    public void NeedSpendEnergy(bool isOwed) => Change(Info with { needSpend = isOwed });

    void Change(RefillInfo info)
    {
        Info = info;
        OnEnergyChanged.Tell();
    }
}
