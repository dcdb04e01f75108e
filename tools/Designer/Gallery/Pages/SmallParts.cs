using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Gallery.Pages;

/// Tabs, pages with arrows, and short notes: one at the foot of a window, one that unfolds from a quest.
sealed class SmallParts : IGalleryPage
{
    public float SecondsToPicture => 1.4f;

    public IEnumerable<SceneObject> Build()
    {
        yield return new SceneObject("Camera", new Camera { Background = Color.Parse("#8fd3f4") });
        var window = Window("SmallParts", Style.Middle, 0, Title("Collections"), CloseButton(null),
            Tabs(_ => { }, "Things", "Scrolls", "Puzzles").As<Tabs>(out var tabs),
            Row(PageView(900, 340, Icon("items/gold_3", 240), Icon("items/bundle_picnic", 240), Icon("items/bundle_toolbox", 240)).As<PageScroll>(out var pages)).WithArrows(60),
            Note(out var note));
        window.Get<Animator>()!.SetFlag("IsVisible", true);
        yield return new SceneObject("Canvas", new Canvas(), window,
            Quest("quests/goat_letter", "1/3", true, null).Unfolding(out var quest).Corner(Anchors.TopLeft, 44), Hearts(() => { }).Corner(Anchors.TopRight, 60),
            new SceneObject("Speaker", new Speaks(note, quest, pages, tabs)));
    }

    sealed class Speaks(Note note, Note quest, PageScroll pages, Tabs tabs) : Component
    {
        protected override void Started() => After(0.6f, () =>
        {
            (pages.Page, tabs.Chosen) = (1, 1);
            note.Show("Music is on");
            quest.Show("Deliver the goat's letter");
        });
    }
}
