using Cloudlift.Engine.Injection;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Windows.Craft;
using Cloudlift.Game.Model;

namespace Cloudlift.Gallery.Pages;

/// Mint is there, honey isn't.
class Kettle(bool isRussian) : DialogPage(isRussian)
{
    [Inject] protected readonly IPayableMutable payable = null!;
    [Inject] readonly ICraft craft = null!;

    protected override Dialog Dialog()
    {
        payable.ApplyReward(Reward.CreateWithItem(51, 2));
        return new CraftWindow(craft.CurRecipe!);
    }
}

sealed class KettleCooked(bool isRussian) : Kettle(isRussian)
{
    public override float SecondsToPicture => 5;

    protected override Dialog Dialog()
    {
        payable.ApplyReward(Reward.CreateWithItem(52, 1));
        return base.Dialog();
    }

    protected override void Play(Dialog dialog) => ((CraftWindow)dialog).StartCraft();
}
