using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Hosting;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Transactions;
using Cloudlift.Game.Windows;

namespace Cloudlift.Game.Tests.Windows;

/// Buying, as the player does it: with the windows' own buttons.
public sealed class ShopTests : IDisposable
{
    readonly HeadlessHost host = new();
    readonly IDialogsController dialogs;
    readonly IPayable payable;
    readonly Store store = new();

    public ShopTests()
    {
        GameInstaller.Install(host.Stage);
        host.Stage.Container.Bind<IStore>(store);
        host.Open(new SceneDefinition("Map", () => [DialogsController.Build()]));
        dialogs = host.Stage.SceneContainer.Get<IDialogsController>();
        payable = host.Stage.Container.Get<IPayable>();
    }

    public void Dispose() => host.Dispose();

    /// Pays out when the test says so, as a platform does.
    sealed class Store : IStore
    {
        public event Action<string>? OnPurchased, OnPurchaseFailed;

        public bool IsOnline { get; set; } = true;
        public List<string> Asked { get; } = [];

        public string PriceOf(string productId) => productId == "gold_3" ? "" : "1 €";
        public void Buy(string productId) => Asked.Add(productId);
        public void Fail(string productId) => OnPurchaseFailed?.Invoke(productId);
        public void Sell(string productId) => OnPurchased?.Invoke(productId);
    }

    void Give(Reward reward) => host.Stage.Container.Get<ITransactionController>().StartTransaction(PurchaseTransaction.Create(Reward.CreateEmpty(), reward, 0));

    void Click(Dialog window, string button, int which = 0)
    {
        host.Run(0.5f);
        host.Tap(Area.Of(window.Object.CollectBelow<Button>().Where(b => b.Object.Name == button).ElementAt(which).Object).ScreenBounds.Centre);
        host.Run(0.5f);
    }

    [Fact]
    public void Hearts_that_gold_does_not_buy_are_bought_by_what_the_bank_sells()
    {
        var noHearts = dialogs.ShowDialogAsync(new NoHeartsWindow());
        Click(noHearts, "NO_HEARTS_BUY");
        var bank = host.Stage.Find<BankWindow>()!;

        // Too little, and then nothing at all: the window waits behind the bank, and comes back.
        Click(bank, "1 €", 2);
        Click(bank, "1 €", 2);
        Assert.Equal(["gold_1"], store.Asked);
        store.Fail("gold_1");
        Click(bank, "icon_close");
        Assert.True(bank.IsClosed && !noHearts.IsClosed && dialogs.IsTopDialog<NoHeartsWindow>());

        Click(noHearts, "NO_HEARTS_BUY");
        bank = host.Stage.Find<BankWindow>()!;
        Click(bank, "1 €", 2);
        Give(Reward.CreateWithSoftCurrency(500));
        store.Sell("gold_1");
        host.Run(1);
        Assert.True(noHearts.IsClosed && bank.IsClosed && noHearts.IsBought && dialogs.IsTopDialog<PurchaseSuccessfulDialog>());
        Assert.Equal((5, 300), (payable.GetHeartsAmount(), payable.GetItemAmount(Reward.GoldId)));

        host.Run(5);
        Assert.False(dialogs.IsAnyDialogActive);
        store.Sell("gold_1"); // a late report finds nobody
    }

    [Fact]
    public void The_first_heart_that_comes_closes_the_window_that_waits_for_it()
    {
        var noHearts = dialogs.ShowDialogAsync(new NoHeartsWindow());
        host.Run(1);
        Give(Reward.CreateWithItem(Reward.HeartsId, 1));
        host.Run(0.6f);
        Assert.True(noHearts.IsClosed);
    }

    [Fact]
    public void Boosters_cost_gold_and_a_double_click_buys_once()
    {
        Give(Reward.CreateWithSoftCurrency(1000));
        var window = dialogs.ShowDialogAsync(new BoosterBuyWindow(15), DialogSource.ButtonClick);
        host.Run(0.5f);
        var button = window.Object.CollectBelow<Button>().First(b => b.Object.Name == "WINDOW_BOOSTER_BUY");
        var place = Area.Of(button.Object).ScreenBounds.Centre;
        host.Tap(place);
        host.Tap(place);
        host.Run(0.5f);
        Assert.Equal((3, 760, true), (payable.GetItemAmount(15), payable.GetItemAmount(Reward.GoldId), window.IsClosed));
    }

    [Fact]
    public void No_button_leads_to_a_closed_shop()
    {
        using var log = Log.Capture();
        store.IsOnline = false;
        var window = dialogs.ShowDialogAsync(new BoosterBuyWindow(15), DialogSource.ButtonClick);
        Click(window, "icon_plus");
        Click(window, "WINDOW_BOOSTER_BUY");
        Assert.True(dialogs.IsTopDialog<BoosterBuyWindow>() && dialogs.OpenedDialogsCount == 1);

        store.IsOnline = true;
        Click(window, "icon_plus");
        Assert.True(dialogs.IsTopDialog<BankWindow>());

        // It may close in the very moment.
        store.IsOnline = false;
        dialogs.ShowDialogAsync(new BankWindow());
        host.Run(0.5f);
        Assert.True(dialogs.IsTopDialog<NoInternetWindow>());
        Assert.Empty(log.Errors);
    }

    [Fact]
    public void A_price_looks_as_if_it_can_be_paid_only_as_long_as_it_can()
    {
        var window = dialogs.ShowDialogAsync(new BoosterBuyWindow(15));
        var picture = window.Object.CollectBelow<ControlLook>().First(look => look.Object.Name == "WINDOW_BOOSTER_BUY").Picture!;
        host.Run(0.5f);
        Assert.Equal("interface/button_cream", picture.Name);
        Give(Reward.CreateWithSoftCurrency(240));
        host.Step();
        Assert.Equal("interface/button_green", picture.Name);
        host.Tap(Area.Of(picture.Object).ScreenBounds.Centre);
        host.Run(0.1f);
        Assert.Equal((0, false, "interface/button_green"), (payable.GetItemAmount(Reward.GoldId), window.IsClosed, picture.Name)); // paid, and on its way out
    }

    /// Neither its price nor its name, picture or text is there.
    [Fact]
    public void What_is_missing_in_the_tables_is_named_and_the_window_can_be_closed()
    {
        using var log = Log.Capture();
        var window = dialogs.ShowDialogAsync(new BoosterBuyWindow(999));
        Click(window, "icon_close");
        Assert.True(window.IsClosed);
        Assert.Contains(log.Errors, error => error.Contains("999"));
    }
}
