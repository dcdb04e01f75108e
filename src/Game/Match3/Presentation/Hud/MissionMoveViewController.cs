/*
 * Shows the moves left on a badge, and picks its colour and animation. Mission events enter at
 * UpdateMoveCount, which mostly goes straight to Show; a rise from 0 first sends a flying label,
 * whose callback calls Show when it arrives. While isFlying is set new counts are dropped, and
 * isWon keeps the warning look away for good. prevValue is the last count shown, and decides
 * between these ways.
 */
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Match3;

/// The moves that are left. The last ones are red and beat like a heart, until the goals are reached.
public sealed class MissionMoveViewController : Component
{
    /// <summary>
    /// Inclusive: 5 moves are already low, 6 are not.
    /// </summary>
    const int Threshold = 5;

    [Inject(Optional = true)] readonly IMissionEvents? missionEvents = null;

    Label label = null!;
    Picture badge = null!;
    Animator animator = null!;
    bool isFlying, isWon;
    /// <summary>
    /// Null until the first count is shown, so that the start of a level isn't taken for a rise
    /// from 0 and nothing flies then.
    /// </summary>
    int? prevValue;

    public static SceneObject Build()
    {
        var view = new MissionMoveViewController
        {
            label = new Label { Font = Style.HeavyFont, FontSize = 84, Color = Style.Light,
                OutlineWidth = 5, OutlineColor = Style.Main.Outline, Wraps = false },
        };
        var number = new SceneObject("Number", Area.Fill(), view.label);
        Area.Of(number).Offset = new(0, 6);
        view.badge = new Picture("interface/round_orange");
        var badge = new SceneObject("Badge", Area.Fill(), view.badge, number);
        view.animator = Animate(badge, number);
        return new SceneObject("Moves", new Area(196, 204), view, view.animator, badge);
    }

    /// The triggers are "idle", "low" and "grow".
    static Animator Animate(SceneObject badge, SceneObject number)
    {
        var animator = new Animator();
        var layer = animator.Layer();
        layer.State("Idle");
        // The badge gets a track of its own because Low may be left in the middle of a beat; this
        // puts it back to its normal size.
        layer.State("Count", new Clip("Count").Scale(number, (0, 1), (0.07f, 1.2f, Ease.Out), (0.26f, 1)).Scale(badge, (0, 1), (0.1f, 1))).Then("Idle");
        layer.State("Grow", new Clip("Grow").Scale(number, (0, 0.4f), (0.4f, 1, Ease.Overshoot))
            .Scale(badge, (0, 0.7f), (0.45f, 1, Ease.Overshoot))).Then("Idle");
        // It loops and has no following state, so it beats until another trigger comes.
        layer.State("Low", new Clip("Low", 1.1f) { Loops = true }
            .Scale(badge, (0, 1), (0.1f, 1.1f, Ease.Out), (0.24f, 1), (0.34f, 1.07f, Ease.Out), (0.5f, 1)).Scale(number, (0, 1), (0.1f, 1.1f), (0.3f, 1)));
        layer.OnAny("idle", "Count");
        layer.OnAny("grow", "Grow");
        layer.OnAny("low", "Low");
        return animator;
    }

    protected override void Created()
    {
        if (missionEvents is null)
            return;
        missionEvents.OnMoveChanged += UpdateMoveCount;
        missionEvents.OnMissionGoalsDone += CalmDown;
    }

    protected override void Destroyed()
    {
        if (missionEvents is null)
            return;
        missionEvents.OnMoveChanged -= UpdateMoveCount;
        missionEvents.OnMissionGoalsDone -= CalmDown;
    }

    void CalmDown()
    {
        isWon = true;
        // Shows the same number again, only to change colour and animation at once. Before the
        // first count there is nothing to redraw.
        if (prevValue is { } moves)
            Show(moves);
    }

    /// Bought moves come flying: nothing counts them before they are there.
    public void UpdateMoveCount(int moveCount)
    {
        if (isFlying)
            return;
        // With 0 shown and 5 coming in, "+5" flies to the badge, which stays at 0 until the label
        // arrives.
        if (prevValue == 0 && moveCount > 0)
        {
            isFlying = true;
            var middle = Area.Of(Object.Parent!).WorldBounds.Centre;
            Object.Parent!.Add(Moves($"+{moveCount}").At(Anchors.Center).With(new CounterFlight(middle, Object, new(0, 160), () =>
            {
                isFlying = false;
                // Reads the count afresh, because changes during the flight were dropped above.
                // Without mission events the amount that started the flight is used.
                Show(missionEvents?.MovesCount ?? moveCount);
            })));
            return;
        }
        Show(moveCount);
    }

    void Show(int moveCount)
    {
        var isLow = moveCount <= Threshold && !isWon;
        var style = isLow ? Style.Danger : Style.Main;
        (badge.Name, label.OutlineColor) = ($"interface/round_{style.Colour}", style.Outline);
        // Must be chosen before prevValue is overwritten. A missing value counts as 0 here, so the
        // first count grows too. Growing goes before low: from 0 to 5 the badge turns red but
        // grows, and starts to beat only with the next count.
        animator.SetUniqueAnimationTrigger((prevValue ?? 0) == 0 && moveCount > 0 ? "grow" : isLow ? "low" : "idle");
        prevValue = moveCount;
        label.Text = moveCount.ToString();
    }
}
