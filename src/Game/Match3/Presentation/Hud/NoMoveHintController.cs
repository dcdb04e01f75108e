/*
 * Makes the banner, invisible at first, with an animator that shows it for about two seconds and
 * hides it again. Created enters it in the board's Views, through which code that holds the board
 * can call ShowHintAnim.
 */
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Match3;

/// The banner over a board without moves, before its pieces are mixed.
public sealed class NoMoveHintController : Component, IBannerViews
{
    [Inject] readonly Board board = null!;

    Animator animator = null!;

    public static SceneObject Build()
    {
        var view = new NoMoveHintController();
        // At opacity 0 the banner is still active over the board, so it must not take the pointer.
        var group = new Group { TakesPointer = false, Opacity = 0 };
        var banner = new SceneObject("Banner", new Area(760, 250), group,
            new Picture("interface/panel_shadow") { Overhang = new(26, 26, 10, 46), BorderScale = Style.PanelEdge, Color = Color.White.WithAlpha(0.6f) },
            new Picture("interface/panel") { BorderScale = Style.PanelEdge }, new Column { Spacing = 4, Padding = 24 },
            Text("No matches left", Style.Large), Text("Let's mix them!", Style.Normal));
        // The trigger is "hint"; the pieces move as soon as the banner has gone.
        view.animator = new Animator();
        var layer = view.animator.Layer();
        // Only Hidden answers the trigger, so a banner that is already running isn't cut short.
        layer.State("Hidden").On("hint", "Hint");
        // Both tracks share the times 1.75 and 1.95; change them together, or the banner fades and
        // shrinks at different moments.
        layer.State("Hint", new Clip("Hint")
            .Value(o => group.Opacity = o, (0, 0), (0.12f, 1), (1.75f, 1), (1.95f, 0))
            .Scale(banner, (0, 0.5f), (0.35f, 1, Ease.Overshoot), (1.75f, 1), (1.95f, 0.8f, Ease.In))).Then("Hidden");
        return new SceneObject("NoMoveHint", new Area(760, 250), view, view.animator, banner);
    }

    protected override void Created() => board.Views.Banners = this;

    public void ShowHintAnim() => animator.SetTrigger("hint");
}
