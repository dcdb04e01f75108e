using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Windows.Travel;
using Cloudlift.Game.Model;

namespace Cloudlift.Gallery.Pages;

/// Bruno asks before the last ferry: something is missing, or nothing is.
class Leaving(bool isRussian) : DialogPage(isRussian)
{
    [Inject] protected readonly IGameCollections collections = null!;
    [Inject] protected readonly IChestCollections chests = null!;

    public override float SecondsToPicture => 2.6f;

    protected override Dialog Dialog()
    {
        foreach (var item in new[] { 1101, 1102, 1104, 1106, 1111, 1113, 1114 })
            if (!collections.IsItemCollected(item))
                collections.AddCollectionItem(item);
        if (chests.GetEpisodeChestStatus(1).Opened == 0)
            chests.OpenChest(1);
        return new NoCompleteCollectionWindow(1);
    }
}

/// Nothing was found at all: the highest price.
sealed class LeavingEmpty(bool isRussian) : DialogPage(isRussian)
{
    protected override Dialog Dialog() => new NoCompleteCollectionWindow(3);
}

sealed class LeavingComplete(bool isRussian) : Leaving(isRussian)
{
    protected override Dialog Dialog()
    {
        collections.CompleteCollection(1, CollectionItemType.Scroll);
        collections.CompleteCollection(1, CollectionItemType.Artifact);
        while (chests.GetEpisodeChestStatus(1) is var (opened, total) && opened < total)
            chests.OpenChest(1);
        return new NoCompleteCollectionWindow(1);
    }
}

/// With stars for it, or without.
sealed class Buyout(bool isRussian) : DialogPage(isRussian)
{
    [Inject] readonly Stage stage = null!;

    protected override Dialog Dialog()
    {
        Purse.Hold(stage, gold: 9999, stars: IsRussian ? 3 : 999);
        return new BuyoutCollectionWindow(3);
    }
}
