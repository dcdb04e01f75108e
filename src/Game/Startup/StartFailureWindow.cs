using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Saves;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Startup;

/// Says why there is no game: the player's progress or the game's tables can't be opened, most likely because the game is open already.
public sealed class StartFailureWindow(Exception failure) : Dialog
{
    /// All there is then: the window, and the end after it.
    public static SceneDefinition Scene(Exception failure) => new("StartFailure", () =>
    [
        new SceneObject("Camera", new Camera { Background = Match3GUIBackground.Sky }),
        StartPicture.Build(),
        new SceneObject("Windows", new Canvas { SortingOrder = Layers.Windows, LeastWidth = Style.Slim }, new DialogsController(), new Opener(failure)),
    ]);

    protected internal override bool UseDefaultBackground => false;

    protected internal override SceneObject Build()
    {
        if (failure is StorageException { IsInUse: true })
            return Window("StartFailureWindow", Style.Middle, 0, this, Title("ALREADY_RUNNING"), Text("ALREADY_RUNNING_TEXT"), Foot(BigButton("OK", Close)));
        // What to do first; the details are for whoever is asked for help.
        return Window("StartFailureWindow", Style.Middle, 0, this, Title("CANNOT_START"),
            Text(failure is StorageException ? "CANNOT_START_SAVE" : "CANNOT_START_FILES"),
            Value(failure.Message, Style.Small, Style.PaleInk),
            Foot(BigButton("OK", Close)));
    }

    sealed class Opener(Exception failure) : Component
    {
        protected override void Started()
        {
            Get<IDialogsController>()!.OnAnyDialogClosed += _ => Stage.Quit();
            Get<IDialogsController>()!.ShowDialogAsync(new StartFailureWindow(failure));
        }
    }
}
