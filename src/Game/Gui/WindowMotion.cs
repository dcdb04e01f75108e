using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Gui;

/// Hears when its window has fully appeared, and when it is gone.
public interface IWindowMotion
{
    void ShowComplete();
    void HideComplete();
}

/// How every window comes and goes: it pops up a little too large and settles, and shrinks away faster.
/// The states are "Hidden", "Show", "Idle" and "Hide". Runs while game time stands still.
public static class WindowMotion
{
    public static Animator For(SceneObject root, SceneObject panel)
    {
        var group = panel.Need<Group>();
        var motion = new Animator { Unscaled = true };
        var layer = motion.Layer();
        layer.State("Hidden", new Clip("Hidden").Value(v => group.Opacity = v, (0, 0)).Steps(Answers, (0, false)))
            .When("IsVisible", true, "Show");
        layer.State("Show", new Clip("Show")
                .Steps(Answers, (0, true))
                .Value(v => group.Opacity = v, (0, 0), (0.08f, 1, Ease.Linear))
                .Scale(panel, (0, 0.6f), (0.34f, 1, Ease.Overshoot))
                .AtEnd(() => root.Send<IWindowMotion>(static w => w.ShowComplete())))
            .When("IsVisible", false, "Hide").Then("Idle");
        layer.State("Idle").When("IsVisible", false, "Hide");
        layer.State("Hide", new Clip("Hide")
                .Steps(Answers, (0, false))
                .Value(() => group.Opacity, v => group.Opacity = v, (0, 1), (0.06f, 1), (0.18f, 0, Ease.Linear))
                .Scale(panel, (0, 1), (0.05f, 1.04f, Ease.Out), (0.18f, 0.7f, Ease.In))
                .AtEnd(() => root.Send<IWindowMotion>(static w => w.HideComplete())))
            .When("IsVisible", true, "Show").Then("Hidden");
        return motion;

        // A window on its way out takes no second click.
        void Answers(bool does) => group.Interactable = group.TakesPointer = does;
    }

    /// Opens downwards each time the object is switched on.
    public static Animator Unfold(SceneObject list)
    {
        var motion = new Animator { Unscaled = true };
        motion.Layer().State("Open", new Clip("Open").ScaleY(list, (0, 0.3f), (0.2f, 1, Ease.Overshoot)));
        return motion;
    }
}
