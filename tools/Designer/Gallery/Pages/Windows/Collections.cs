using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Windows.Collections;
using Cloudlift.Game.Model;

namespace Cloudlift.Gallery.Pages;

/// Four pieces of six.
class CollectionScrolls(bool isRussian) : DialogPage(isRussian)
{
    [Inject] protected readonly IGameCollections collections = null!;

    protected override Dialog Dialog()
    {
        foreach (var item in new[] { 1101, 1102, 1104, 1106, 1111, 1113 })
            if (!collections.IsItemCollected(item))
                collections.AddCollectionItem(item);
        return new CollectionViewDialog(CollectionItemType.Scroll);
    }
}

sealed class CollectionArtifacts(bool isRussian) : CollectionScrolls(isRussian)
{
    protected override Dialog Dialog()
    {
        base.Dialog();
        return new CollectionViewDialog(CollectionItemType.Artifact);
    }
}

sealed class CollectionWhole(bool isRussian) : CollectionScrolls(isRussian)
{
    protected override Dialog Dialog()
    {
        collections.CompleteCollection(1, CollectionItemType.Scroll);
        return new CollectionViewDialog(CollectionItemType.Scroll);
    }
}

/// On the last island, looking back at one where nothing was found, without a star to buy it.
sealed class CollectionBehind(bool isRussian) : DialogPage(isRussian)
{
    [Inject] readonly Stage stage = null!;
    [Inject] readonly IChapter chapter = null!;

    protected override Dialog Dialog()
    {
        Purse.Hold(stage, gold: 9999, stars: 3);
        stage.SceneContainer.Bind<IChapter>(new Later(chapter));
        return new CollectionViewDialog(CollectionItemType.Artifact, 2);
    }

    sealed class Later(IChapter chapter) : IChapter
    {
        public int CurrentChapter => 3;
        public event Action<VisitorCase<int>>? OnChapterChanged { add { } remove { } }
        public bool IsChapterAvailable(int episode) => chapter.IsChapterAvailable(episode);
        public void GoToChapter(int episode, int level) { }
    }
}

sealed class Chests(bool isRussian) : DialogPage(isRussian)
{
    protected override Dialog Dialog() => new ChestDialog(1, 2);
}
