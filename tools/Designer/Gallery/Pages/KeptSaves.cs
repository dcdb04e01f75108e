/*
 * Gives SavesTool a window: keep the present save under a name, bring a kept one back, or drop it.
 * Desk builds the window in Created and fills the list from the tool. Each button goes through
 * Try, which runs the action, reports in the news label and builds the list again, so what is
 * shown comes from the tool and not from a copy held here.
 */
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Saves;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Gallery.Pages;

/// The saves that were kept of this computer's player, to be brought back before the next game. The same as `Designer save`.
public sealed class KeptSaves : IGalleryPage
{
    public IEnumerable<SceneObject> Build()
    {
        yield return new SceneObject("Camera", new Camera { Background = Color.Parse("#8fd3f4") });
        yield return new SceneObject("Canvas", new Canvas(), new Desk());
    }

    sealed class Desk : Component
    {
        readonly SavesTool tool = new(Folder.PersonalData(), program: new Folder(AppContext.BaseDirectory));

        /// <summary>
        /// These three are set while the window is built in Created; ShowList and Try need them.
        /// </summary>
        SceneObject list = null!;
        TextField name = null!;
        Label news = null!;

        protected override void Created()
        {
            var window = Window("KeptSaves", Style.Wide, 0, Title("Kept saves"), Inset(1500, 520, list = List(1460, 480)),
                Row(TextField("A name for what was played until now", width: 1150).As(out name), Button("Keep", Keep, Style.Good)),
                Value("Close the game first.", 30).As(out news));
            window.Get<Animator>()!.SetFlag("IsVisible", true);
            Object.Add(window);
            ShowList();
        }

        void Keep() => Try(() => tool.Keep(name.Text), $"What was played until now is kept as \"{name.Text}\".");

        /// <summary>
        /// The name has a label of its own instead of Value, because it needs marks off, left
        /// alignment and a font that may shrink from 36 to 24 for a long name. With Grow it takes
        /// the width that time and buttons leave.
        /// </summary>
        SceneObject Line(string kept) =>
            new(kept, new Area(1440, 110), new Picture("interface/rounded") { Color = Color.Parse("#fffaf0") }, new Row { Spacing = 20, Padding = new(20, 0) },
                new SceneObject("Name", new Area(0, 90) { Grow = 1 },
                    new Label { Text = kept, HasMarks = false, Font = Style.Font, FontSize = 36, SmallestFontSize = 24, Color = Style.Ink, Align = new(0, 0.5f) }),
                Value($"{tool.TimeOf(kept):yyyy-MM-dd HH:mm}", 28),
                SmallButton("Bring back", () => Try(() => tool.LoadSave(kept), $"The next game goes on from \"{kept}\". What was played last is kept as \"{SavesTool.Replaced}\".")),
                SmallButton("Drop", () => Try(() => tool.Forget(kept), $"\"{kept}\" is gone."), Style.Quiet));

        void Try(Action what, string done)
        {
            try
            {
                what();
                news.Text = done;
            }
            catch (Exception failure) when (failure is StorageException or ArgumentException or IOException or UnauthorizedAccessException)
            {
                // These kinds of failure are shown to the player in place of the success text; any
                // other exception goes on to the caller.
                news.Text = failure.Message;
            }
            // Also after a failure, since the action may have changed something before it threw.
            ShowList();
        }

        void ShowList()
        {
            var content = list.Child("Content")!;
            // A copy is walked, because destroying a line changes the children.
            foreach (var line in content.Children.ToArray())
                line.Destroy();
            // The newest stands at the top.
            foreach (var kept in tool.GetSaveList().OrderByDescending(tool.TimeOf))
                content.Add(Line(kept));
        }
    }
}
