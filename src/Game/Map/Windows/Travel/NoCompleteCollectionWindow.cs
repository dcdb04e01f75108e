using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Map.Windows.Travel;

/// Before the player leaves an island: what has been found there, and whether to go.
public sealed class NoCompleteCollectionWindow(int episodeId) : Dialog
{
    [Inject] readonly IGameCollections gameCollections = null!;

    Label artifacts = null!, scrolls = null!;

    public bool Continues { get; private set; }

    protected internal override SceneObject Build() => Window("NoCompleteCollectionWindow", Style.Narrow, 0, this,
        Guest("portraits/NPC_finn"), Title("TRAVEL_TITLE"), CloseButton(Close), Text("TRAVEL_FOUND"),
        Tray(Found("collections/ARTIFACT_1111").As(out artifacts), Found("collections/SCROLL_1").As(out scrolls)),
        Foot(BigButton("TRAVEL_GO", Continue)));

    static SceneObject Found(string picture) => Goal(picture, 0);

    protected override void Created()
    {
        Show(artifacts, CollectionItemType.Artifact);
        Show(scrolls, CollectionItemType.Scroll);
    }

    void Show(Label label, CollectionItemType type)
    {
        var (have, total) = gameCollections.GetCollectionStatus(episodeId, type);
        label.Text = $"{have}/{total}";
        label.Color = have >= total ? Color.Parse("#b9f56a") : Style.Light;
    }

    public void Continue()
    {
        Continues = true;
        Close();
    }
}
