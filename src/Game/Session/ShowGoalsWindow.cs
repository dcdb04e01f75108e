using System.Numerics;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Match3;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Session;

/// What the level asks for, one thing after the other, while the clouds still part over the board. A tap makes it quicker.
public sealed class ShowGoalsWindow(IReadOnlyList<LevelGoal> goals, int difficulty) : Dialog
{
    const float FirstGoal = 0.15f, NextGoal = 0.08f, Growing = 0.2f, Reading = 0.38f, SpeedOnSkip = 3;

    readonly Animator reveal = new() { Unscaled = true };

    protected internal override bool UseDefaultBackground => false;

    protected internal override SceneObject Build()
    {
        var tray = Tray([.. goals.Select(goal => Goal(goal.Picture, goal.Amount, 230))]);
        var (clip, start) = (new Clip("Goals"), FirstGoal - NextGoal);
        foreach (var goal in tray.Children)
            clip.Scale(goal, (0, 0), (start += NextGoal, 0), (start + Growing, 1, Ease.Overshoot));
        clip.Value(_ => { }, (0, 0), (start + Growing + Reading, 1)).AtEnd(Close);
        reveal.Layer().State("Goals", clip);
        tray.Add(reveal);
        return Floating(nameof(ShowGoalsWindow), [this, new InvisibleButton(() => reveal.Speed = SpeedOnSkip),
            .. difficulty > 0 ? new[] { Title(EnterLevelWindow.NameOf(difficulty), Style.Hard) } : [], tray]);
    }

    /// Over the board, which stands beside its goals and moves.
    protected override void Created()
    {
        if (Stage.Find<BoardCamera>() is { } camera)
            Area.Of(Object.Child("Panel")!).Offset = (camera.Free.Centre - new Vector2(0.5f)) * Area.Of(Object).Size;
    }
}
