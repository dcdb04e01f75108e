using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Gui;

/// The player's hearts, and when the next one comes. They can be bought when none is left.
public sealed class HeartsCounter(SceneObject endless, SceneObject time, SceneObject? buy) : Counter
{
    const int Unlimited = -1;

    /// Makes room for the button.
    const float ButtonShift = 14;

    [Inject] readonly IPayable payable = null!;
    [Inject] readonly LibRule libRule = null!;

    HeartsTimer timer = null!;

    protected override void Created()
    {
        Object.Add(timer = new(SecondsLeft));
        timer.OnTimerFinished += UpdateValue;
        timer.OnUpdateTimerValue += ShowTime;
        payable.Refilable.OnEnergyChanged += UpdateValue;
        OnBlockedChanged += UpdateValue;
        if (localization is not null)
            localization.OnUpdated += UpdateValue;
    }

    protected override void TurnedOn() => UpdateValue();

    protected override void Destroyed()
    {
        payable.Refilable.OnEnergyChanged -= UpdateValue;
        if (localization is not null)
            localization.OnUpdated -= UpdateValue;
    }

    public override void UpdateData(int value)
    {
        var wasEndless = endless.Active;
        endless.Active = value == Unlimited;
        Text.Object.Active = value != Unlimited;
        if (value == Unlimited)
            return;
        base.UpdateData(value);
        if (wasEndless) // and nobody has counted them: the game may have begun with it
            SetValue(value);
    }

    void UpdateValue()
    {
        if (!IsOn)
            return;
        var amount = payable.HeartsAmount;
        UpdateData(amount);
        if (buy is not null)
            buy.Active = amount == 0;
        Area.Of(time).Nudge = new(buy is { Active: true } ? -ButtonShift : 0, 0);
        timer.StopTimer();
        if (amount == Unlimited || amount < libRule.Energy.Capacity)
            timer.StartTimer();
        else if (CounterValue >= libRule.Energy.Capacity) // those that were bought are still on their way
            Say(localization?.Translate("MAINCOUNTER_HEARTS_ALL") ?? "");
    }

    /// Until the next heart, of which everybody is told who asks; or until they are no longer endless, of which nobody is.
    long SecondsLeft() => payable.HeartsAmount == Unlimited ? payable.HeartsCooldown
        : endless.Active ? -1 : Math.Max(0, libRule.Energy.RefillSpeed - payable.HeartsCooldown);

    void ShowTime(TimeSpan left) => Say(Widgets.Clock(left));

    void Say(string text) => time.GetBelow<Label>(includeInactive: true)!.Text = text;
}
