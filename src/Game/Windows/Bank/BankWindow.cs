using System.Numerics;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using static Cloudlift.Game.Gui.Widgets;
using static Cloudlift.Game.Library.BillingData;

namespace Cloudlift.Game.Windows;

/// Gold and sets of boosters for real money: the best offers first, all of them behind "more".
/// Buttons lead here only while the store is open. Should it close in the same moment, a window that says so takes the bank's place.
public sealed class BankWindow : Dialog
{
    const float Rim = 14, Ribbon = 42, ShelfHeight = 680, Apart = 22;

    [Inject] readonly IDialogsController dialogsController = null!;
    [Inject] readonly LibBillings libBillings = null!;
    [Inject] readonly LibBooster libBooster = null!;
    [Inject] readonly LibItems libItems = null!;
    [Inject(Optional = true)] readonly IStore? store = null;

    readonly SceneObject shelves = new("Shelves", new Area { Fit = Fit.Both }, new Group(), new Row { Spacing = Apart, Padding = new(Rim, Rim, Ribbon, Rim) });
    readonly Area offers = new();
    Scroll scroll = null!;
    string? purchasingProductId;

    /// Something was bought, and the player has it.
    public event Action? OnMoneyBout;

    bool IsOnline => store is { IsOnline: true };

    protected override GuiSoundEvents OpenSound => IsOnline ? base.OpenSound : GuiSoundEvents.None;

    protected internal override SceneObject Build()
    {
        if (!IsOnline)
            return new SceneObject(nameof(BankWindow), Area.Fill(), this);
        // Ribbons and rims stand out of their cards.
        var view = new SceneObject("View", new Area { Anchors = Anchors.Fill, OffsetMin = new(-Rim), OffsetMax = new(Rim, Ribbon) },
            new Patch { Color = Color.Clear }, new Mask(), shelves,
            scroll = new Scroll { IsSideways = true, Content = Area.Of(shelves) });
        Fill(isFirstPage: true);
        offers.Size = Room;
        var window = Window(nameof(BankWindow), Room.X + 2 * Style.PanelPadding, 0, this, Title("WINDOW_BANK_TITLE"), CloseButton(Close),
            new SceneObject("Offers", offers, view).WithArrows(Style.PanelPadding))
                .With(Counter("items/gold", new ItemCounter(Reward.GoldId)).Corner(Anchors.TopLeft, 36));
        return store is TestStore
            ? window.With(Value("TEST STORE: nothing is charged", Style.Heavy, Style.Light, Style.Warning).At(Anchors.Bottom, 0, 34)) : window;
    }

    Vector2 Room => new((IsOnHighScreen ? Style.Narrow : Style.Wide) - 2 * Style.PanelPadding, IsOnHighScreen ? 2 * ShelfHeight + Apart : ShelfHeight);

    protected override void Reshape()
    {
        if (!IsOnline)
            return;
        offers.Size = Room;
        Widen(Object, Room.X + 2 * Style.PanelPadding);
        Fill(isFirstPage: scroll.Locked);
    }

    protected override void Started()
    {
        if (IsOnline)
            return;
        dialogsController.ShowDialogAsync(NoInternetWindow.ForBank());
        CloseImmediate();
    }

    protected override void Destroyed() => EndPurchase();

    // ---- What is on offer

    void Fill(bool isFirstPage)
    {
        foreach (var card in shelves.Children.ToArray())
            card.DestroyNow();
        (scroll.Position, scroll.Locked) = (0, isFirstPage);
        var billings = libBillings.BillingsList.Where(offer => offer.ShowOnFirstPage || !isFirstPage).ToArray();
        List<SceneObject> all = [.. billings.Where(offer => offer.Type == BillingType.Bundle).Select(Bundle)];
        var coins = billings.Where(offer => offer.Type == BillingType.Normal).ToList();
        if (isFirstPage)
            coins.Add(new() { Function = ItemFunction.More });
        for (var i = 0; i < coins.Count; i += 2)
            all.Add(new SceneObject("Pile", new Area(300, ShelfHeight), new Column { Spacing = 36, Align = new(0.5f, 1) })
                .With([.. coins.Skip(i).Take(2).Select(Tile).OfType<SceneObject>()]));
        foreach (var pair in all.Chunk(IsOnHighScreen ? 2 : 1))
            shelves.Add(pair is [var one] ? one : new SceneObject("Shelf", new Area { Fit = Fit.Both }, new Column { Spacing = Apart }).With(pair));
    }

    SceneObject Bundle(BillingData offer)
    {
        var boosters = offer.BillingReward!.Each.Where(entry => libBooster.Keys.Contains(entry.Key));
        return Badged(offer, 420,
            Card(430, ShelfHeight, offer.Badge == BadgeType.BestOffer, Words(offer.Name ?? "", 370, 2, 40), Treat($"items/{offer.Icon}", 176), Gold(offer, 54),
            Row([.. boosters.Select(entry => Lot($"items/{libItems[entry.Key].AssetName}", $"x{entry.Value}"))]), Space(), Buy(offer, Button, 350, 112)));
    }

    SceneObject? Tile(BillingData offer)
    {
        switch (offer.Function)
        {
            case ItemFunction.Normal:
                return Badged(offer, 290, Card(300, 322, false, Words(offer.Name ?? "", 264, 1, Style.Small),
                    Row(Treat($"items/{offer.ProductId}", 92), Amount(offer.BillingReward!.GetSoftCurrency(), 46)), Space(), Buy(offer, (key, click, style) => SmallButton(key, click, style), 230, 84)));
            case ItemFunction.More:
                return Card(300, 322, false, Space(), RoundButton("icon_right", ShowMore, Style.Calm, 130), Words("WINDOW_BANK_MORE", 250), Space());
            default:
                Log.Error($"[BANK] Unavailable scroll item type {offer.Function}");
                return null;
        }
    }

    static SceneObject Badged(BillingData offer, float widest, SceneObject card) => offer.Badge switch
    {
        BadgeType.BestOffer => card.With(Sticker("WINDOW_BANK_BEST_OFFER", Style.Danger, widest)),
        BadgeType.PlayersChoice => card.With(Sticker("WINDOW_BANK_PLAYERS_CHOICE", Style.Calm, widest)),
        _ => card,
    };

    static SceneObject Gold(BillingData offer, float size) =>
        new("Gold", new Area { Fit = Fit.Both }, new Row { Spacing = 10 }, Icon("items/gold", size * 1.15f),
            Amount(offer.BillingReward!.GetSoftCurrency(), size));

    SceneObject Buy(BillingData offer, Func<string, Action?, ButtonStyle?, SceneObject> make, float width, float height)
    {
        var price = store!.PriceOf(offer.ProductId ?? "");
        return price.Length > 0
            ? make(price, () => Purchase(offer), Style.Good).Sized(width, height)
            : make("WINDOW_BANK_NOT_AVAILABLE_BTTN", null, Style.Good).Sized(width, height).Disabled();
    }

    void ShowMore()
    {
        var group = shelves.Need<Group>();
        var turn = shelves.Get<Animator>() ?? shelves.Add(new Animator { Unscaled = true });
        turn.Layer().State("ShowMore", new Clip("ShowMore").Value(v => group.Opacity = v, (0, 1), (0.15f, 0, Ease.Linear), (0.4f, 1, Ease.Linear))
            .At(0.15f, () => Fill(isFirstPage: false)));
    }

    // ---- Buying

    void Purchase(BillingData offer)
    {
        if (purchasingProductId is not null)
            return;
        purchasingProductId = offer.ProductId;
        store!.OnPurchased += Purchased;
        store.OnPurchaseFailed += Failed;
        store.Buy(offer.ProductId!);
    }

    void Purchased(string productId)
    {
        if (productId != purchasingProductId)
            return;
        EndPurchase();
        OnMoneyBout.Tell();
        dialogsController.ShowDialogAsync(new PurchaseSuccessfulDialog(libBillings.GetBillingByProductId(productId)?.BillingReward));
        Close();
    }

    void Failed(string productId)
    {
        if (productId != purchasingProductId)
            return;
        Log.Warning($"Purchase is failed. ProductId = {productId}");
        EndPurchase();
    }

    /// A report that comes after the window has gone concerns nobody here.
    void EndPurchase()
    {
        if (store is null || purchasingProductId is null)
            return;
        purchasingProductId = null;
        store.OnPurchased -= Purchased;
        store.OnPurchaseFailed -= Failed;
    }
}
