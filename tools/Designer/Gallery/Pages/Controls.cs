/*
 * Shows the common widgets side by side in one window, with a few more in the corners of the
 * canvas. Build yields a camera and then a canvas that holds the finished window; Item and
 * Disabled are small helpers for its rows. The buttons get null for their action, so the page is
 * for looking at and not for doing anything.
 */
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Gallery.Pages;

/// A window with every control, as windows are written.
sealed class Controls : IGalleryPage
{
    public IEnumerable<SceneObject> Build()
    {
        yield return new SceneObject("Camera", new Camera { Background = Color.Parse("#8fd3f4") });

        // The four coins-and-gems rows are 80 high each, 320 together, while their list is 216
        // high: they do not fit at once, which shows the list with more than it can hold.
        var window = Window("EveryControl", 1360, 850,
            Title("Settings"),
            CloseButton(null),
            Row(Switch("icon_sound"), Switch("icon_music", false), Slider(0, 10, 7), RoundButton("icon_question", null, Style.Quiet, 92)),
            Row(DropDown(["English", "Русский"], 0), TextField("Your name")),
            Row(Inset(560, 260, List(520, 216, Item("items/gold", "Coins", "1 200"), Item("items/hearts", "Hearts", "5"), Item("items/energy", "Energy", "42"), Item("items/gems", "Gems", "7"))),
                Inset(560, 260, Value("Level 12"), Bar(out _, 0.65f), Row(Icon("star_full"), Icon("star_full"), Icon("star_empty")))),
            Row(Button("Play", null, Style.Good), Button("Buy", null, Style.Main, Icon("items/gold", 64), Value("900", Style.Normal + 4, Style.Light, Style.Main.Outline)), Disabled(Button("Wait", null))));
        // No dialog code opens this window, so its animator is told here that it is visible.
        window.Get<Animator>()!.SetFlag("IsVisible", true);

        yield return new SceneObject("Canvas", new Canvas(), window,
            Pill(220, Icon("items/gold", 64), Value("1.2K", Style.Normal, Style.Light)).Corner(Anchors.TopLeft, 40),
            RoundButton("icon_settings", null, Style.Quiet).Corner(Anchors.BottomLeft, 40),
            RoundButton("icon_play", null, Style.Main, 200).Corner(Anchors.BottomRight, 40));
    }

    static SceneObject Item(string icon, string name, string count) =>
        new SceneObject(name, new Area(500, 80), new Picture("interface/rounded") { Color = Color.Parse("#fffaf0") }, new Row { Spacing = 20, Padding = new(20, 0) },
            Icon(icon, 60), Value(name), Space(), Value(count));

    static SceneObject Disabled(SceneObject button)
    {
        // Changes the button it was given and returns the same one, so that the call can stand in
        // the middle of a row.
        button.Need<Button>().Interactable = false;
        return button;
    }
}
