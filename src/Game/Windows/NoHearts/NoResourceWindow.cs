using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Transactions;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Windows;

/// Something can't be paid. Says what is missing, and where it comes from: levels bring it.
public sealed class NoResourceWindow(Reward missing) : Dialog
{
    [Inject] readonly LibItems libItems = null!;
    [Inject] readonly ITransactionController transactionController = null!;

    protected internal override SceneObject Build()
    {
        var (item, kind, act) = What();
        var window = Window(nameof(NoResourceWindow), Style.Narrow, 0,
            [this, Guest("portraits/NPC_mara_thinking"), Title($"WINDOW_NORESOURCE_TOP{kind}"), CloseButton(Close),
             Treat($"items/{libItems[item].AssetName}", 230), Text($"WINDOW_NORESOURCE_BOT{kind}"),
            .. act is null ? [] : new[] { Foot(BigButton($"WINDOW_NORESOURCE_BUTTON{kind}", act)) }]);
        return kind == "_GOLD" ? window.With(CounterControllerGold.Build().Corner(Anchors.TopLeft, 44)) : window;
    }

    (int Item, string Kind, Action? Act) What() =>
        missing[Reward.HeartsId] > 0 ? (Reward.HeartsId, "_HEARTS", StartMission)
        : missing.GetStarsCurrency() > 0 ? (Reward.EnergyId, "", StartMission)
        : missing.GetSoftCurrency() > 0 ? (Reward.GoldId, "_GOLD", StartMission)
        : (missing.Each is [var first, ..] ? first.Key : 0, "", null);

    void StartMission()
    {
        CloseImmediate();
        transactionController.StartVisualTransaction(new EnterMissionActionData());
    }
}
