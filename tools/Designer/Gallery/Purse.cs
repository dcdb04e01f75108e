using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Gallery;

/// What the player holds on a page. All pages share one save, so each that shows it says it.
static class Purse
{
    static readonly int[] Boosters = [11, 12, 13, 14, 15, 16];

    public static void Hold(Stage stage, int gold, int stars = 12, int boosters = 12, int hearts = 5)
    {
        Set(stage, Reward.GoldId, gold);
        Set(stage, Reward.EnergyId, stars);
        Set(stage, Reward.HeartsId, hearts);
        foreach (var booster in Boosters)
            Set(stage, booster, boosters);
    }

    public static void Set(Stage stage, int item, int amount)
    {
        var payable = stage.Container.Get<IPayableMutable>();
        var missing = amount - (item == Reward.HeartsId ? payable.GetHeartsAmount() : payable.GetItemAmount(item));
        if (missing > 0)
            payable.ApplyReward(Reward.CreateWithItem(item, missing));
        else if (missing < 0)
            payable.ApplyCost(Reward.CreateWithItem(item, -missing));
    }
}
