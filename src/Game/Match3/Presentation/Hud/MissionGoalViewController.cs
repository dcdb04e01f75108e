/*
 * Runs one slot of the goals panel, from its starting count to the check mark. Build makes the
 * parts and the animator, then GoalsIniter sets the icon and calls Show with the starting count.
 * After that each goal change passes through GoalChange, which keeps those of its own index, to
 * SetGoalAmount, which picks number, animation, particles and sound. The first amount below 1 sets
 * isFinished, and nothing here clears it.
 */
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Drawing.Particles;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;

namespace Cloudlift.Game.Match3;

/// One goal: its icon, and how many are left. Once it is reached it stays so, whatever the board counts later.
public sealed class MissionGoalViewController : Component
{
    [Inject] readonly Pictures pictures = null!;
    [Inject(Optional = true)] readonly IMissionEvents? missionEvents = null;
    [Inject(Optional = true)] readonly IGuiSoundDispatcher? sounds = null;

    /// They burst out of a goal that is reached.
    readonly ParticleSystem stars = new()
    {
        PlaysWhenTurnedOn = false, MovesParticles = true, Shape = new(new(60)), Size = (26, 52),
            Lifetime = (0.6f, 1.1f), Speed = (250, 900), Gravity = new(0, -1100), Drag = 0.6f,
        Rotation = (0, 360), Spin = (-300, 300), SizeOverLife = new((0, 0.6f), (0.2f, 1), (0.7f, 0.9f), (1, 0)),
    };

    /// They fly out from behind the icon whenever something arrives.
    readonly ParticleSystem glints = new()
    {
        PlaysWhenTurnedOn = false, MovesParticles = true, Shape = new(new(30)), Size = (24, 44),
        Lifetime = (0.28f, 0.42f), Speed = (420, 680), Drag = 2,
        Rotation = (0, 360), Spin = (-300, 300), SizeOverLife = new((0, 1), (0.5f, 1), (1, 0)),
    };

    /// <summary>
    /// Glints are counted for each change, not for each piece: an amount that drops from 10 to 7 in
    /// one call gives four of them.
    /// </summary>
    const int StarsOfGoal = 26, GlintsOfPiece = 4;

    Picture icon = null!;
    Label goalText = null!;
    SceneObject check = null!;
    Animator missionAnimator = null!;
    bool isFinished;

    /// <summary>
    /// The goal's place in the level's list. GoalTarget and GoalChange compare with it, so it must
    /// equal the slot's place in the array that GoalsIniter fills.
    /// </summary>
    public int GoalIndex { get; private init; }

    /// Where things fly to.
    public SceneObject Icon => icon.Object;

    public static SceneObject Build(int index, float width, float height)
    {
        var slot = new MissionGoalViewController
        {
            GoalIndex = index, icon = new Picture { KeepsAspect = true },
            goalText = new Label { Font = Style.HeavyFont, FontSize = 64, Color = Style.Ink, Align = new(0, 0.5f), Wraps = false },
        };
        var picture = new SceneObject("Icon", Area.At(Anchors.Left, 20, 0, 108, 108), slot.icon);
        var number = new SceneObject("Number", Area.At(Anchors.Left, 158, 0, 140, 100), slot.goalText);
        slot.check = new SceneObject("Check", Area.At(Anchors.Left, 152, 0, 96, 96),
            new Picture("interface/icon_check") { KeepsAspect = true, Color = Color.Parse("#3fa63a") }) { Active = false };
        slot.missionAnimator = Animate(picture, number, slot.check);
        // Both particle objects are points in the middle of what they belong to: the glints at 20
        // + 108 / 2 = 74 for the icon, the stars at 152 + 96 / 2 = 200 for the check mark. Move
        // them along when those areas change.
        return new SceneObject($"Goal {index}", new Area(width, height), slot, slot.missionAnimator,
            new SceneObject("Glints", Area.At(Anchors.Left, 74, 0, 0, 0), slot.glints), picture, number,
            slot.check, new SceneObject("Stars", Area.At(Anchors.Left, 200, 0, 0, 0), slot.stars));
    }

    /// The triggers are "update" and "finished".
    static Animator Animate(SceneObject picture, SceneObject number, SceneObject check)
    {
        var animator = new Animator();
        var layer = animator.Layer();
        layer.State("Idle");
        layer.State("Update", new Clip("Update")
            .Scale(picture, (0, 1), (0.08f, 1.22f, Ease.Out), (0.3f, 1))
            .Scale(number, (0, 1), (0.08f, 1.25f, Ease.Out), (0.3f, 1))).Then("Idle");
        // No state follows this one, so the check mark stays. The number is switched off at 0.12,
        // just when its scale reaches 0, and the check mark begins to grow at 0.1 in the same
        // place.
        layer.State("Finished", new Clip("Finished")
            .Switch(check, (0, true)).Switch(number, (0, true), (0.12f, false))
            .Scale(number, (0, 1), (0.12f, 0))
            .Scale(check, (0, 0), (0.1f, 0), (0.42f, 1, Ease.Overshoot))
            .Scale(picture, (0, 1), (0.1f, 1.3f, Ease.Out), (0.42f, 1)));
        layer.OnAny("update", "Update");
        layer.OnAny("finished", "Finished");
        return animator;
    }

    protected override void Created()
    {
        // The pictures are injected, so the static Build can't set these sprites yet.
        stars.Sprite = glints.Sprite = pictures["effects/star_gold"];
        if (missionEvents != null)
            missionEvents.OnGoalChanged += GoalChange;
    }

    protected override void Destroyed()
    {
        if (missionEvents != null)
            missionEvents.OnGoalChanged -= GoalChange;
    }

    void GoalChange(int index, int amount)
    {
        // Each slot hears the changes of all goals and must drop the others.
        if (index == GoalIndex)
            SetGoalAmount(amount);
    }

    /// <summary>
    /// Sets the text alone, without animation or sound. It doesn't touch isFinished either, so a 0
    /// given here wouldn't count as reached.
    /// </summary>
    public void Show(int amount) => goalText.Text = amount.ToString();

    public void SetGoalAmount(int amount)
    {
        if (isFinished)
            return;
        // An amount of 1 is still open, 0 or less is reached. The label then keeps its last
        // number, which shrinks away while the check mark comes.
        isFinished = amount < 1;
        if (!isFinished)
            goalText.Text = amount.ToString();
        missionAnimator.SetTrigger(isFinished ? "finished" : "update");
        if (!isFinished)
        {
            glints.Emit(GlintsOfPiece);
            return;
        }
        stars.Emit(StarsOfGoal);
        sounds?.FireEvent(GuiSoundEvents.QuestComplete);
    }
}
