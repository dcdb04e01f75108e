using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Windows;

namespace Cloudlift.Gallery.Pages;

sealed class NoHearts(bool isRussian) : DialogPage(isRussian)
{
    [Inject] readonly Stage stage = null!;

    /// The window goes by itself while there are hearts.
    protected override Dialog Dialog()
    {
        Purse.Hold(stage, gold: 9999, hearts: 0);
        return new NoHeartsWindow();
    }
}

sealed class NoHeartsMissing(bool isRussian) : DialogPage(isRussian)
{
    protected override Dialog Dialog() => new NoResourceWindow(Reward.CreateWithItem(Reward.HeartsId, 1));
}

sealed class NoStars(bool isRussian) : DialogPage(isRussian)
{
    protected override Dialog Dialog() => new NoResourceWindow(Reward.CreateWithItem(Reward.EnergyId, 3));
}

sealed class NoGold(bool isRussian) : DialogPage(isRussian)
{
    protected override Dialog Dialog() => new NoResourceWindow(Reward.CreateWithSoftCurrency(500));
}

class BoosterBuy(bool isRussian) : DialogPage(isRussian)
{
    [Inject] protected readonly Stage stage = null!;

    protected override Dialog Dialog()
    {
        Purse.Hold(stage, gold: 9999);
        return new BoosterBuyWindow(15);
    }
}

/// It can't be paid, and there is no store: it says so before it is pressed, and where gold comes from after that.
sealed class BoosterBuyNoGold(bool isRussian) : BoosterBuy(isRussian)
{
    protected override Dialog Dialog()
    {
        Purse.Hold(stage, gold: 50);
        return new BoosterBuyWindow(13);
    }

    protected override void Play(Dialog dialog) => dialog.Object.CollectBelow<Button>().First(button => button.Object.Name == "WINDOW_BOOSTER_BUY").Click();
}

/// With the developers' store, the only one there is here.
class Bank(bool isRussian) : DialogPage(isRussian)
{
    [Inject] protected readonly Stage stage = null!;

    protected override Dialog Dialog()
    {
        stage.SceneContainer.Bind<IStore>(stage.SceneContainer.Inject(new TestStore()));
        return new BankWindow();
    }
}

sealed class BankMore(bool isRussian) : Bank(isRussian)
{
    protected override void Play(Dialog dialog) => dialog.Object.CollectBelow<Button>().First(button => button.Object.Name == "icon_right").Click();
}

sealed class BankOffline(bool isRussian) : DialogPage(isRussian)
{
    protected override Dialog Dialog() => new BankWindow();
}

sealed class PurchaseSuccessful(bool isRussian) : DialogPage(isRussian)
{
    [Inject] readonly LibBillings libBillings = null!;

    protected override Dialog Dialog() => new PurchaseSuccessfulDialog(libBillings[1]?.BillingReward);
}

/// To be filmed: the bank opens above the window that needs it, and gives way to it again.
sealed class WindowsInTurn(bool isRussian) : Bank(isRussian)
{
    public override float SecondsToPicture => 1.3f;

    protected override Dialog Dialog()
    {
        base.Dialog();
        Purse.Hold(stage, gold: 50, hearts: 0);
        return new NoHeartsWindow();
    }

    protected override void Play(Dialog dialog)
    {
        Press("NO_HEARTS_BUY");
        dialog.After(0.8f, () => Press("icon_close"));

        void Press(string button) => stage.FindAll<Button>().Last(b => b.Object.Name == button).Click();
    }
}
