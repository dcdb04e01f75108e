using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Windows;

/// Sells one thing for gold: as a rule a booster that has run out.
public sealed class BoosterBuyWindow(int purchaseId) : PurchaseDialog
{
    [Inject] readonly LibItems libItems = null!;

    public override int PurchaseId => purchaseId;

    protected internal override SceneObject Build()
    {
        var (goods, cost) = (Goods, Cost);
        return Window(nameof(BoosterBuyWindow), Style.Narrow, 0, this,
            Title($"PURCHASE_ID_{purchaseId}_NAME"), CloseButton(Close),
            Treat($"items/{libItems[goods.ItemId].AssetName}", 230)
                .With(Value($"x{goods.Amount}", Style.Large, Style.Light, Style.Ink).At(Anchors.BottomRight, -20, 26)),
            Text($"PURCHASE_ID_{purchaseId}_DESCRIPTION"),
            Foot(BigButton("WINDOW_BOOSTER_BUY", Buy, null, Price(cost.Amount, cost.ItemId))), TooLittle())
            .With(CounterControllerGold.Build().Corner(Anchors.TopLeft, 44));
    }
}
