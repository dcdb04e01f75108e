using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Gui;

/// A number of the HUD. Who lets rewards fly to it blocks it and counts it up with SetValue; unblocked, it shows the truth again.
public class Counter : Component
{
    [Inject(Optional = true)] protected readonly ILocalization? localization = null;

    Label? text;
    int truth;

    /// Numbers up to this one are shown in full.
    public int ShortAfterValue { get; set; } = 9999;

    public int CounterValue { get; private set; }
    public bool UpdateBlocked { get; private set; }

    public event Action? OnBlockedChanged, OnUpdated;

    protected Label Text => text ??= Object.GetBelow<Label>(includeInactive: true)!;

    /// While it is blocked, only what was spent shows: nothing flies in for that.
    public virtual void UpdateData(int value)
    {
        var spent = truth - value;
        truth = value;
        if (UpdateBlocked)
        {
            if (spent > 0)
                SetValue(Math.Max(0, CounterValue - spent));
            return;
        }
        SetValue(value);
        OnUpdated.Tell();
    }

    public void SetValue(int value)
    {
        CounterValue = value;
        Text.Text = value <= ShortAfterValue ? localization?.Number(value) ?? $"{value}" : FormatNumberShort.IntK(value, ShortAfterValue);
    }

    public void Block() => SetBlocked(true);
    public void Unblock() => SetBlocked(false);

    void SetBlocked(bool isBlocked)
    {
        UpdateBlocked = isBlocked;
        OnBlockedChanged.Tell();
    }
}

/// How many of an item the player holds.
public sealed class ItemCounter(int itemId) : Counter
{
    [Inject] readonly IPayable payable = null!;

    public int ItemId => itemId;

    protected override void Created()
    {
        payable.Inventory.OnInventoryChanged += Update;
        OnBlockedChanged += Update;
        if (localization is not null)
            localization.OnUpdated += ShowAgain;
        Update();
    }

    protected override void Destroyed()
    {
        payable.Inventory.OnInventoryChanged -= Update;
        if (localization is not null)
            localization.OnUpdated -= ShowAgain;
    }

    void ShowAgain() => SetValue(CounterValue);

    void Update(VisitorCase change) => Update();
    void Update() => UpdateData(payable.GetItemAmount(itemId));
}
