using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Gui;

/// What can't be paid looks like that: its button is cream like all that can wait, and the number is red. Follows what the player holds.
sealed class PriceLook(int item, int amount, ButtonStyle style) : Component, IUpdated
{
    [Inject] readonly IResourceManager resourceManager = null!;
    [Inject(Optional = true)] readonly IPayable? payable = null;
    [Inject(Optional = true)] readonly LibItems? libItems = null;

    bool isOutOfDate;

    protected override void Created()
    {
        if (libItems?[item]?.AssetName is { } asset)
            resourceManager.LoadItemIcon(asset, Object.Child("Icon")!.Need<Picture>().Show);
        if (payable is null)
            return;
        payable.Inventory.OnInventoryChanged += Changed;
        WhenGone(() => payable.Inventory.OnInventoryChanged -= Changed);
        Show();
    }

    void Changed(VisitorCase change) => isOutOfDate = true;

    /// What has just been bought takes its window along, which doesn't say on its way out that there is too little left for another.
    void IUpdated.Update()
    {
        if (!isOutOfDate || Object.GetAbove<Dialog>() is { IsLeaving: true })
            return;
        isOutOfDate = false;
        Show();
    }

    void Show()
    {
        var isEnough = payable!.GetItemAmount(item) >= amount;
        if (Object.GetAbove<ControlLook>() is { } button)
            Widgets.Dress(button, isEnough ? style : Style.Quiet);
        if (!isEnough)
            Object.GetBelow<Label>()!.Color = Style.Warning;
    }
}
