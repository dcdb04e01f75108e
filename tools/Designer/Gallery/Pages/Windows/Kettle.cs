using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Windows.Craft;
using Cloudlift.Game.Model;

namespace Cloudlift.Gallery.Pages;

/// The recipe that wants most, and nothing is there: it says where things are.
sealed class Kettle(bool isRussian) : DialogPage(isRussian)
{
    [Inject] readonly IPayableMutable payable = null!;
    [Inject] readonly ILibCraft recipes = null!;

    protected override Dialog Dialog()
    {
        var recipe = recipes.GetRecipes().MaxBy(recipe => recipe.Cost.Each.Count())!;
        foreach (var (item, _) in recipe.Cost.Each)
            payable.ApplyCost(Reward.CreateWithItem(item, payable.GetItemAmount(item)));
        return new CraftWindow(recipe);
    }

    protected override void Play(Dialog dialog) => dialog.Object.CollectBelow<Button>().First(button => button.Object.Name.StartsWith("items/", StringComparison.Ordinal)).Click();
}

sealed class KettleCooked(bool isRussian) : DialogPage(isRussian)
{
    [Inject] readonly IPayableMutable payable = null!;
    [Inject] readonly ICraft craft = null!;

    public override float SecondsToPicture => 5;

    protected override Dialog Dialog()
    {
        payable.ApplyReward(craft.CurRecipe!.Cost);
        return new CraftWindow(craft.CurRecipe);
    }

    protected override void Play(Dialog dialog) => ((CraftWindow)dialog).StartCraft();
}
