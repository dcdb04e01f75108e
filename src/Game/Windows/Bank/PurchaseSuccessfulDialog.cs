using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Windows;

/// Thank you! Goes by itself.
public sealed class PurchaseSuccessfulDialog(Reward? bought) : Dialog
{
    const float AutoCloseTime = 5;

    [Inject] readonly LibItems libItems = null!;

    protected internal override DialogType DialogType => DialogType.PurchaseSuccess;
    protected override GuiSoundEvents OpenSound => GuiSoundEvents.Prize;

    protected internal override SceneObject Build() => Window(nameof(PurchaseSuccessfulDialog), Style.Narrow, 0, this,
        Guest("portraits/NPC_timo_happy"), Title("WINDOW_PURCHASE_SUCCESS_TITLE"), Text("WINDOW_PURCHASE_SUCCESS_TEXT"),
        Row([.. (bought?.Each ?? []).Select(entry => Column(Icon($"items/{libItems[entry.Key].AssetName}", 130), Amount(entry.Value, Style.Large)))]),
        Foot(BigButton("WINDOW_PURCHASE_SUCCESS_BUTTON", Close))).With(new SceneObject("Joy", Area.Fill(), new Confetti()));

    protected override void Started() => Run(CloseInTime());

    IEnumerator<Wait> CloseInTime()
    {
        yield return Wait.RealSeconds(AutoCloseTime);
        Close();
    }
}
