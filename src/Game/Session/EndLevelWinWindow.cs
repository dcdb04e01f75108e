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
        var lit = Limelight.Build(-70, 1, out var light);
        light.Strength = 1;
        var window = Floating(nameof(EndLevelWinWindow), this, Title("WON_TITLE"), Icon("moments/cup", 520))
            .With(lit, new SceneObject("Joy", Area.Fill(), new Glints(18), new Confetti()));
        lit.MoveToFirst();
        return window;
    }

    protected override void Started() => After(CloseDelay, Close);
}
