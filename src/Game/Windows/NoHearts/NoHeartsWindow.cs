using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Windows;

/// No heart is left to play with: buy them all, or wait for the next one. It goes by itself when that comes.
public sealed class NoHeartsWindow : PurchaseDialog
{
    [Inject] readonly IPayable payable = null!;
    [Inject] readonly LibRule libRule = null!;
    [Inject(Optional = true)] readonly ITechAnalyticsController? analytics = null;

    readonly HeartsTimer heartsTimer = new();
    Label timer = null!;

    public override int PurchaseId => 23;

    protected internal override SceneObject Build() => Window(nameof(NoHeartsWindow), Style.Narrow, 0, this, heartsTimer,
        Guest("portraits/NPC_timo_sad"), Title("NO_HEARTS_TITLE"), CloseButton(Close),
        Treat("items/heart_broken", 230), Column(Text("NO_HEARTS_NEXT"), Countdown("", Style.Large).As(out timer)),
        Foot(BigButton("NO_HEARTS_BUY", Buy, null, Price(Cost.Amount))))
        .With(CounterControllerGold.Build().Corner(Anchors.TopLeft, 44));

    protected override void Started()
    {
        heartsTimer.OnTimerFinished += Wait;
        heartsTimer.OnUpdateTimerValue += left => timer.Text = Clock(left);
        payable.Refilable.OnEnergyChanged += Wait;
        WhenGone(() => payable.Refilable.OnEnergyChanged -= Wait);
        Wait();
    }

    protected override void BankOpened() => analytics?.TechEvent(new AnalyticsButtonClick("NoHearts", "ShowBank"));

    /// Unlimited hearts don't count here: the true ones and their own time do.
    void Wait()
    {
        if (payable.GetHeartsAmount() < 1)
            heartsTimer.StartTimer(Math.Max(0, libRule.Energy.RefillSpeed - payable.Refilable.EnergyCooldown));
        else
            Close();
    }
}
