using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Session;

/// Won! It goes by itself.
public sealed class EndLevelWinWindow : Dialog
{
    const float CloseDelay = 2;

    protected internal override SceneObject Build()
    {
        var window = Floating(nameof(EndLevelWinWindow), this, Title("WON_TITLE"), Icon("moments/cup", 520));
        Limelight.Behind(window, -70);
        return window.With(new SceneObject("Joy", Area.Fill(), new Confetti()));
    }

    protected override void Started() => After(CloseDelay, Close);
}
