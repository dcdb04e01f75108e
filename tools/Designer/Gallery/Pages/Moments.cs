using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Windows.Collections;
using Cloudlift.Game.Map.Windows.Craft;
using Cloudlift.Game.Map.Windows.Travel;
using Cloudlift.Game.Model;

namespace Cloudlift.Gallery.Pages;

/// A moment that one plays for, over the map and with its counters: film it to see how it moves.
abstract class MomentOnTheMap(float seconds) : LookOnTheMap, IGalleryPage
{
    public (float From, float Length, float Each) Film => (1, seconds, 0.1f);

    protected sealed override IEnumerator<Wait> Play(SceneObject map) => Play(map.Stage!, map.Stage!.SceneContainer.Get<IDialogsController>());

    protected abstract IEnumerator<Wait> Play(Stage stage, IDialogsController dialogs);

    /// As soon as there is something to tap.
    protected static IEnumerator<Wait> Tap(Stage stage, float after)
    {
        yield return Wait.RealSeconds(after);
        stage.Find("Anywhere")?.Need<InvisibleButton>().OnClick!();
    }
}

/// The last piece closes the picture of home; then the island's chest comes, and is tapped.
class MomentOfThePicture(int episode) : MomentOnTheMap(13)
{
    public MomentOfThePicture() : this(1) { }

    public override float SecondsToPicture => 5.2f;

    protected override IEnumerator<Wait> Play(Stage stage, IDialogsController dialogs)
    {
        foreach (var item in collections.GetEpisodeCollection(episode, CollectionItemType.Scroll).ToArray())
            collections.AddCollectionItem(item.Id);
        foreach (var item in collections.GetEpisodeCollection(episode, CollectionItemType.Scroll).Select(item => item.Id).SkipLast(1).ToArray())
            collections.ViewItem(item);
        collections.ExtractNewItems(episode, CollectionItemType.Scroll);
        collections.AddCollectionItem(collections.GetEpisodeCollection(episode, CollectionItemType.Scroll).Last().Id);
        dialogs.ShowDialogAsync(new CollectionViewDialog(CollectionItemType.Scroll));
        yield return Wait.For(Tap(stage, 8));
    }
}

/// The last of the lost things is found.
sealed class MomentOfTheThings() : MomentOnTheMap(6)
{
    public override float SecondsToPicture => 4.6f;

    protected override IEnumerator<Wait> Play(Stage stage, IDialogsController dialogs)
    {
        collections.CompleteCollection(1, CollectionItemType.Artifact);
        collections.ExtractNewItems(1, CollectionItemType.Artifact);
        collections.AddCollectionItem(1114);
        dialogs.ShowDialogAsync(new CollectionViewDialog(CollectionItemType.Artifact));
        yield break;
    }
}

/// All lost things are there: the chest is opened from the window.
class MomentOfTheChest(int episode) : MomentOnTheMap(8)
{
    [Inject] readonly IChapter chapter = null!;

    public MomentOfTheChest() : this(1) { }

    public override float SecondsToPicture => 5.4f;

    protected override IEnumerator<Wait> Play(Stage stage, IDialogsController dialogs)
    {
        if (chapter.CurrentChapter != episode)
            chapter.GoToChapter(episode, episode);
        collections.CompleteCollection(episode, CollectionItemType.Artifact);
        collections.ExtractNewItems(episode, CollectionItemType.Artifact);
        var window = dialogs.ShowDialogAsync(new CollectionViewDialog(CollectionItemType.Artifact));
        yield return Wait.RealSeconds(0.6f);
        window.Object.CollectBelow<Button>().Find(button => button.Object.Name == "COLLECTIONS_OPEN")?.Click();
        yield return Wait.For(Tap(stage, 1.2f));
    }
}

sealed class MomentOfTheParcel() : MomentOfTheChest(2);
sealed class MomentOfTheMusicalBox() : MomentOfTheChest(3);

/// Kettle tea, from the first leaf of mint to the cup.
sealed class MomentOfTheKettle() : MomentOnTheMap(9)
{
    [Inject] readonly ICraft craft = null!;

    public override float SecondsToPicture => 7.4f;

    protected override IEnumerator<Wait> Play(Stage stage, IDialogsController dialogs)
    {
        payable.ApplyReward(Reward.CreateWithReward(craft.CurRecipe!.Cost));
        var window = dialogs.ShowDialogAsync(new CraftWindow(craft.CurRecipe!));
        yield return Wait.RealSeconds(0.6f);
        window.StartCraft();
        yield return Wait.For(Tap(stage, 4));
    }
}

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
sealed class Buyout(bool isRussian) : Leaving(isRussian)
{
    [Inject] readonly IPayableMutable payable = null!;

    protected override Dialog Dialog()
    {
        base.Dialog();
        if (!IsRussian)
            payable.ApplyReward(Reward.CreateWithItem(Reward.EnergyId, 40));
        return new BuyoutCollectionWindow(1);
    }
}

sealed class Chests(bool isRussian) : DialogPage(isRussian)
{
    protected override Dialog Dialog() => new ChestDialog(1, 2);
}
