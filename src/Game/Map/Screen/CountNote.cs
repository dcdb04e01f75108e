using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Map.Screen;

/// How much is there now of what has just arrived, beside its picture: "2/3". It pops up, is read, and goes by itself.
public sealed class CountNote : Component
{
    const float Reads = 2.2f;

    readonly Animator motion = new();
    Picture thing = null!;
    Label count = null!;
    SceneObject done = null!;

    /// What is counted.
    public Picture Thing => thing;

    /// With its lower edge at a place of its parent.
    public static SceneObject Build(out CountNote note)
    {
        var (view, group) = (new CountNote(), new Group { TakesPointer = false });
        var face = new SceneObject("Count", new Area { Fit = Fit.Both, Pivot = new(0.5f, 0), Anchors = Anchors.Center }, group,
            new Picture("interface/frame") { BorderScale = 0.8f, TakesPointer = false }, new Row { Spacing = 6, Padding = new(26, 30, 8, 14) },
            Icon("", 76).As(out view.thing), Value("", 48, Style.Ink).As(out view.count), view.done = Mark("icon_check", "green", 56), view.motion, view);
        view.motion.Layer().State("Told", new Clip("Told").Scale(face, (0, 0.3f), (0.22f, 1, Ease.Overshoot))
            .Value(v => group.Opacity = v, (0, 1), (Reads, 1), (Reads + 0.3f, 0)).AtEnd(face.Destroy));
        view.motion.Layer().State("Gone", new Clip("Gone").Value(v => group.Opacity = v, (0, 1), (0.15f, 0)).AtEnd(face.Destroy));
        note = view;
        return face;
    }

    /// Again when another one has arrived. Marked: nothing is missing any more, and that is worth a word.
    public void Show(int have, int need, bool isMarked = false)
    {
        count.Text = $"{Math.Min(have, need)}/{need}";
        done.Active = isMarked;
        motion.Play("Told");
    }

    /// Something else has the word.
    public void Go()
    {
        if (motion.StateName == "Told")
            motion.Play("Gone");
    }
}
