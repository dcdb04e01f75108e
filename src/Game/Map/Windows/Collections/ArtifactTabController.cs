using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Map.Windows.Collections;

/// Things that people forgot on an island: a shelf of them, and what is known about the chosen one beside it.
public sealed class ArtifactTabController(int episode, bool isPast) : CollectionTab(episode, CollectionItemType.Artifact, isPast)
{
    const float BetweenArrivals = 0.35f;

    readonly List<ArtifactItemController> places = [];
    readonly ArtifactDescriptionController artifactDescription = new();
    int onTheirWay;

    protected override void Created()
    {
        var news = gameCollections.ExtractNewItems(Episode, CollectionItemType.Artifact);
        var shelf = new SceneObject("Places", new Area { Fit = Fit.Both }, new Grid(ArtifactItemController.Width, ArtifactItemController.Height) { Columns = 2, Spacing = 16 });
        foreach (var item in gameCollections.GetEpisodeCollection(Episode, CollectionItemType.Artifact))
        {
            var isThere = gameCollections.IsItemCollected(item.Id);
            var place = new ArtifactItemController(item.Id, isThere, IsPast);
            place.OnArtifactSelectEvent += Choose;
            places.Add(place);
            shelf.Add(place.Build(isThere || !IsPast ? null : BuyButton(item.Id), gameCollections.IsUnviewedItem(item.Id)));
        }
        Object.Add(new SceneObject("Both", Area.Fill(), new Row { Spacing = Style.Gap }, shelf, new SceneObject("Description", new Area(470, 596), artifactDescription)));
        // Its words stand there, so it has been looked at.
        ShowArtifactDescription(gameCollections.GetLastCollected(Episode, CollectionItemType.Artifact));
        Come(places.Where(place => news.Contains(place.ItemId)), first: 0.45f);
    }

    public override void OnBout(int item)
    {
        ShowArtifactDescription(item);
        Come(places.Where(place => place.ItemId == item), first: 0);
    }

    public override void OnBoutRest() => Come(places.Where(place => !place.IsCollected), first: 0);

    void Choose(ArtifactItemController chosen)
    {
        var isHintShown = chosen.IsHintShown;
        ShowArtifactDescription(chosen.ItemId);
        chosen.OnChosen(asksWhere: !isHintShown);
    }

    void ShowArtifactDescription(int item)
    {
        if (item != 0)
            gameCollections.ViewItem(item);
        artifactDescription.SetData(item, gameCollections.IsItemCollected(item));
        foreach (var place in places)
        {
            place.Highlight(place.ItemId == item);
            place.HideHint();
        }
    }

    void Come(IEnumerable<ArtifactItemController> which, float first)
    {
        foreach (var place in which.ToArray())
        {
            onTheirWay++;
            place.Arrive(first, () =>
            {
                sounds?.FireOnceEvent("PieceFits");
                if (--onTheirWay == 0)
                    TellIfComplete();
            });
            first += BetweenArrivals;
        }
    }
}
