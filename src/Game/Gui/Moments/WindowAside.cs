using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Gui;

/// Lets a window's panel step back while something in it needs the whole screen, and come again afterwards.
public sealed class WindowAside : Component
{
    readonly Animator motion = new() { Unscaled = true };

    public bool IsAside { get => motion.Flag("IsAside"); set => motion.SetFlag("IsAside", value); }

    protected override void Created()
    {
        var room = Object.Child("Room")!;
        var sheet = room.Child("Panel/Sheet")!;
        var group = room.Get<Group>() ?? room.Add(new Group());
        void Answers(bool does) => group.Interactable = group.TakesPointer = does;
        var layer = motion.Layer();
        layer.State("Here").When("IsAside", true, "StepsBack");
        layer.State("StepsBack", new Clip("StepsBack").Steps(Answers, (0, false))
            .Value(v => group.Opacity = v, (0, 1), (0.05f, 1), (0.22f, 0, Ease.Linear))
            .Scale(sheet, (0, 1), (0.06f, 1.03f, Ease.Out), (0.22f, 0.75f, Ease.In)))
            .When("IsAside", false, "Returns");
        layer.State("Returns", new Clip("Returns").Steps(Answers, (0, true))
            .Value(v => group.Opacity = v, (0, 0), (0.1f, 1, Ease.Linear))
            .Scale(sheet, (0, 0.75f), (0.32f, 1, Ease.Overshoot)))
            .When("IsAside", true, "StepsBack").Then("Here");
        Object.Add(motion);
    }
}
