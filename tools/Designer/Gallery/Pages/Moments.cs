/*
 * Films dialogs of the map at the point where something is finished. The sealed Play takes the
 * stage and the dialog controller from the map and hands them to the page's own Play, which first
 * changes collections, chapter or purse and only then opens the window, so that the window finds
 * the new state. The waits that follow are real seconds, tuned together with SecondsToPicture.
 * Most of the scenes end in Tap, which presses the button named Anywhere.
 */
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Windows.Collections;
using Cloudlift.Game.Map.Windows.Craft;
using Cloudlift.Game.Model;

namespace Cloudlift.Gallery.Pages;

/// A moment that one plays for, over the map and with its counters: film it to see how it moves.
abstract class MomentOnTheMap(float seconds) : LookOnTheMap, IGalleryPage
{
    /// <summary>
    /// The page's number is the film's length, not its end: with 13 it starts at second 1 and runs
    /// to second 14.
    /// </summary>
    public (float From, float Length, float Each) Film => (1, seconds, 0.1f);

    protected sealed override IEnumerator<Wait> Play(SceneObject map) => Play(map.Stage!, map.Stage!.SceneContainer.Get<IDialogsController>());

    protected abstract IEnumerator<Wait> Play(Stage stage, IDialogsController dialogs);

    /// As soon as there is something to tap.
    protected static IEnumerator<Wait> Tap(Stage stage, float after)
    {
        yield return Wait.RealSeconds(after);
        // If nothing is called Anywhere yet, the tap is dropped and not tried again, so the delay
        // must be long enough. An object of that name must carry an InvisibleButton with a
        // handler.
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
        // ToArray fixes the list before the loop, so adding items can't disturb what is being
        // enumerated.
        foreach (var item in collections.GetEpisodeCollection(episode, CollectionItemType.Scroll).ToArray())
            collections.AddCollectionItem(item.Id);
        // Every piece but the last is marked as viewed; of five pieces that is the first four.
        foreach (var item in collections.GetEpisodeCollection(episode, CollectionItemType.Scroll).Select(item => item.Id).SkipLast(1).ToArray())
            collections.ViewItem(item);
        // What counted as new is taken out and its result dropped. Only after that is the last
        // piece added again, so this order must stay.
        collections.ExtractNewItems(episode, CollectionItemType.Scroll);
        collections.AddCollectionItem(collections.GetEpisodeCollection(episode, CollectionItemType.Scroll).Last().Id);
        dialogs.ShowDialogAsync(new CollectionViewDialog(CollectionItemType.Scroll));
        // The tap comes 8 seconds after the dialog was asked for, well after the picture at 5.2.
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
        // Nothing is waited for here, but without a yield the method would not be an iterator.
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
        // A change of chapter is asked for only when the save stands in another one.
        if (chapter.CurrentChapter != episode)
            chapter.GoToChapter(episode, episode);
        collections.CompleteCollection(episode, CollectionItemType.Artifact);
        collections.ExtractNewItems(episode, CollectionItemType.Artifact);
        var window = dialogs.ShowDialogAsync(new CollectionViewDialog(CollectionItemType.Artifact));
        yield return Wait.RealSeconds(0.6f);
        // The button is known only by its object's name. If it isn't there after the wait, the
        // click is skipped without an error.
        window.Object.CollectBelow<Button>().Find(button => button.Object.Name == "COLLECTIONS_OPEN")?.Click();
        yield return Wait.For(Tap(stage, 1.2f));
    }
}

/// <summary>
/// Plays the chest's scene with episode 2; the base class moves the save to that chapter first if
/// needed.
/// </summary>
sealed class MomentOfTheParcel() : MomentOfTheChest(2);
sealed class MomentOfTheMusicalBox() : MomentOfTheChest(3);

/// Kettle tea, from the first leaf of mint to the cup.
sealed class MomentOfTheKettle() : MomentOnTheMap(9)
{
    [Inject] readonly ICraft craft = null!;

    public override float SecondsToPicture => 7.4f;

    protected override IEnumerator<Wait> Play(Stage stage, IDialogsController dialogs)
    {
        // The purse gets exactly what the recipe costs, before the window opens, so that the craft
        // can be paid for. There must be a current recipe.
        payable.ApplyReward(Reward.CreateWithReward(craft.CurRecipe!.Cost));
        var window = dialogs.ShowDialogAsync(new CraftWindow(craft.CurRecipe!));
        yield return Wait.RealSeconds(0.6f);
        window.StartCraft();
        yield return Wait.For(Tap(stage, 4));
    }
}
