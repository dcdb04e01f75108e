using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Match3;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Startup;

/// The first thing a player sees: the picture fills any window, the game's name stands in the sky.
public sealed class StartPicture : Component, ILateUpdated
{
    /// Its width by its height.
    const float Shape = 16 / 9f;

    /// Where the people stand, as a share of it. They stay in sight where the sides don't.
    const float People = 0.27f;

    [Inject(Optional = true)] readonly IDialogsController? dialogsController = null;

    const string Background = "backgrounds/start", Name = "title/logo";

    /// Seconds in which the name goes and comes; and until it comes again when a window has closed: mostly the next picture is there sooner.
    const float Fades = 0.25f, Pause = 0.75f;

    readonly Group logo = new();
    Area picture = null!;
    bool hasWindow;
    float named = 1; // below 0 it waits
    float seenWidth;

    /// Unpacks it before there is a window to show it in.
    public static void Prepare(Container process) => process.Get<IDrawDevice>().Prepare(process.Get<Pictures>(), Background, Name);

    /// All that there is to see while the game is being put together.
    public static SceneDefinition Scene() => new("Opening", () => [new SceneObject("Camera", new Camera { Background = Match3GUIBackground.Sky }), Build()]);

    /// Like another one that it takes the place of.
    public static SceneObject Build(int order = 0, StartPicture? like = null) => Build(out _, out _, order, like);

    public static SceneObject Build(out Picture background, out Picture name, int order = 0, StartPicture? like = null)
    {
        (background, name) = (new(Background), new(Name));
        var view = new StartPicture { picture = new Area(), named = like?.named ?? 1 };
        return new("StartPicture", new Canvas { LeastWidth = Style.Slim, SortingOrder = order }, view,
            new SceneObject("Picture", view.picture, background),
            new SceneObject("Logo", new Area(820, 359), view.logo, name).At(Anchors.Top, 0, -230));
    }

    protected override void Created()
    {
        LateUpdate();
        // A window would cover half of the name.
        if (dialogsController is null)
            return;
        dialogsController.OnDialogShown += () => hasWindow = true;
        dialogsController.OnLastDialogClosed += () => hasWindow = false;
    }

    public void LateUpdate()
    {
        named = Math.Clamp(named + (hasWindow ? -1 : 1) * Time.UnscaledDelta / Fades, -Pause / Fades, 1);
        logo.Opacity = Math.Max(named, 0);
        var room = Area.Of(Object).Size;
        var height = Math.Max(room.Y, room.X / Shape);
        var size = new Vector2(height * Shape, height);
        if (picture.Size == size && room.X == seenWidth)
            return;
        seenWidth = room.X;
        picture.Size = size;
        picture.Offset = new(Math.Min((0.5f - People) * size.X, (size.X - room.X) / 2), 0);
    }
}
