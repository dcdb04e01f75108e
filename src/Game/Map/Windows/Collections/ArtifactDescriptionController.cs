using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Map.Windows.Collections;

/// The chosen lost thing, large, with its name and two lines; of a missing one only the shape.
sealed class ArtifactDescriptionController : Component
{
    [Inject] readonly IResourceManager resourceManager = null!;

    (int Item, bool IsCollected)? shown;
    SceneObject? words;

    internal void SetData(int item, bool isCollected)
    {
        if (shown == (item, isCollected))
            return;
        shown = (item, isCollected);
        if (words is not null)
        {
            words.Active = false;
            words.Destroy();
        }
        Object.Add(words = item == 0 ? Nothing() : Build(item, isCollected));
    }

    static SceneObject Nothing()
    {
        var text = Text("COLLECTIONS_NONE");
        Area.Of(text).MaxWidth = 430;
        return text.At(Anchors.Center);
    }

    SceneObject Build(int item, bool isCollected)
    {
        var picture = new Picture { KeepsAspect = true, TakesPointer = false };
        resourceManager.LoadCollectionArtifact(item, picture.Show);
        CollectionTab.Show(picture, isCollected);
        var thing = new SceneObject("Thing", new Area(300, 300), new SceneObject("Picture", Area.Fill(), picture));
        if (isCollected)
        {
            var cast = new Picture { KeepsAspect = true, TakesPointer = false, Color = Color.White.WithAlpha(0.22f) };
            resourceManager.LoadCollectionArtifact(item, cast.Show, shadow: true);
            var shadow = new SceneObject("Shadow", new Area(300, 300), cast);
            thing.Add(shadow.At(Anchors.Center, 10, -14));
            shadow.MoveToFirst();
        }
        var (appears, group) = (new Animator { Unscaled = true }, new Group());
        var words = new SceneObject("Words", Area.Fill(), new Column { Spacing = 14 }, group, appears, thing);
        appears.Layer().State("Appears", new Clip("Appears").Value(v => group.Opacity = v, (0, 0), (0.12f, 1, Ease.Linear)).Scale(thing, (0, 0.85f), (0.25f, 1, Ease.Overshoot)));
        return isCollected
            ? words.With(Text(LocalizationHelper.CollectionArtifactName(item), Style.Heavy),
                Text(LocalizationHelper.CollectionArtifactTitle(item, 1)), Text(LocalizationHelper.CollectionArtifactTitle(item, 2)))
            : words.With(Text("WINDOW_COLLECTION_ARTIFACT_NOCOLLECTED_HINT_HEAD", Style.Heavy));
    }
}
