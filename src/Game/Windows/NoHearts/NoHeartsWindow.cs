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

    Label timer = null!;

    /// The purchase that fills them up.
    public const int AllHearts = 23;

    public override int PurchaseId => AllHearts;

    protected internal override SceneObject Build() => Window(nameof(NoHeartsWindow), Style.Narrow, 0, this,
        Guest("portraits/NPC_timo_sad"), Title("NO_HEARTS_TITLE"), CloseButton(Close),
        Treat("items/heart_broken", 230), Column(Text("NO_HEARTS_NEXT"), Countdown("", Style.Large).As(out timer)),
        Foot(BigButton("NO_HEARTS_BUY", FillUp, null, Price(Cost.Amount))), TooLittle())
        .With(CounterControllerGold.Build().Corner(Anchors.TopLeft, 44));

    protected override void Started()
    {
        payable.Refilable.OnEnergyChanged += GoWhenOneIsThere;
        WhenGone(() => payable.Refilable.OnEnergyChanged -= GoWhenOneIsThere);
        // Unlimited hearts don't count here: the true ones and their own time do.
        var next = new HeartsTimer(() => Math.Max(0, libRule.Energy.RefillSpeed - payable.Refilable.EnergyCooldown));
        next.OnUpdateTimerValue += left => timer.Text = Clock(left);
        Object.Add(next);
        next.StartTimer();
        GoWhenOneIsThere();
    }

    protected override void BankOpened() => analytics?.TechEvent(new AnalyticsButtonClick("NoHearts", "ShowBank"));

    /// One may have come in this very moment.
    void FillUp()
    {
        GoWhenOneIsThere();
        if (!payable.HasHearts)
            Buy();
    }

    void GoWhenOneIsThere()
    {
        if (payable.GetHeartsAmount() > 0)
            Close();
    }
}
