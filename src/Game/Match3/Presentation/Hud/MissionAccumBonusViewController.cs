/*
 * Shows the energy of the board's ABRewardCalculateSystem as a round that fills from below 1 to
 * full. Build leaves the face hidden, Created subscribes to the system, and only the end of
 * loading decides whether the face appears and which icon it has. From then on the system's events
 * drive the fill and the animator, until CountStar turns the same icon and label into a star
 * counter.
 */
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Match3.Tutorials;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Match3;

/// The bonus bar: bombs fill it, and what it pays stands in its middle. After a victory it counts stars.
/// A level without one doesn't show it.
public sealed class MissionAccumBonusViewController : Component
{
    const float Size = 170;

    [Inject] readonly IResourceManager resourceManager = null!;
    [Inject] readonly Board board = null!;
    [Inject(Optional = true)] readonly IFinite? loader = null;

    readonly Picture fill = new("interface/round_gold") { FillWay = FillWay.Vertical, FillAmount = 0, TakesPointer = false };
    readonly Animator animator = new();
    SceneObject face = null!;
    Picture icon = null!;
    Label count = null!;
    ABRewardCalculateSystem bar = null!;

    public static SceneObject Build()
    {
        var view = new MissionAccumBonusViewController();
        view.face = new SceneObject("Face", Area.Fill(), new M3TutorialTarget(LessonPlace.BonusBar), new Picture("interface/round_blue") { TakesPointer = false }, new SceneObject("Fill", Area.Fill(), view.fill),
            Icon("effects/star_gold", Size * 0.58f).As(out view.icon).At(Anchors.Center, 0, 6), Value("", 62, Style.Light, Style.Ink).As(out view.count).At(Anchors.BottomRight, -22, 34));
        var layer = view.animator.Layer();
        layer.State("Idle");
        layer.State("Blink", new Clip("Blink").Scale(view.face, (0, 1), (0.07f, 1.1f, Ease.Out), (0.2f, 1))).Then("Idle");
        layer.State("Pulse", new Clip("Pulse").Scale(view.face, (0, 1), (0.12f, 1.35f, Ease.Out), (0.5f, 1, Ease.Overshoot))).Then("Idle");
        layer.OnAny("Blink", "Blink");
        layer.OnAny("Pulse", "Pulse");
        view.face.Active = false;
        // The face must stay the first child, and be what is switched on and off: LevelHud reads
        // the Active of that child to know whether the level has a bonus bar, and arranges the
        // window by it.
        return new SceneObject("AccumBonus", new Area(Size, Size * 1.04f), view, view.animator, view.face);
    }

    protected override void Created()
    {
        bar = board.World.System<ABRewardCalculateSystem>();
        bar.OnChangedEnergy += UpdatePoints;
        bar.OnBolideReached += () => animator.SetTrigger("Blink");
        bar.OnSetReward += CountStar;
        if (loader != null)
            loader.OnLoadFinish += ShowBooster;
    }

    void ShowBooster()
    {
        face.Active = bar.IsActive;
        // The icon is that of the first bonus item alone, so an active bar needs at least one
        // entry in BonusItems.
        if (bar.IsActive)
            resourceManager.LoadFieldItemSprite(board.Kinds.Of(board.Level.AccumBonus.BonusItems[0].bonusType).Icon!, icon.Show);
    }

    void UpdatePoints(float percent)
    {
        // Compared before the fill is overwritten, so the pulse plays only on the step that makes
        // it full. From 90 to 100 percent it plays; a second call with 100 finds FillAmount at 1
        // and stays still.
        if (percent >= 100 && fill.FillAmount < 1)
            animator.SetTrigger("Pulse");
        fill.FillAmount = percent / 100;
    }

    void CountStar(int stars)
    {
        (icon.Name, count.Text) = ("effects/star_gold", $"{stars}");
        animator.SetTrigger("Pulse");
        // Smaller counts leave the fill as it was; only the highest count makes the round full,
        // whatever energy was reached.
        if (stars == ABRewardCalculateSystem.MaxBonusStars)
            fill.FillAmount = 1;
    }
}
