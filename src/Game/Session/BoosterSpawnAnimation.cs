using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Session;

/// What the player brings into a level, or has won for it, comes out of a present and flies to the cells where it will stand.
public sealed class BoosterSpawnAnimation : Component
{
    /// Until the board has chosen the cells: a full one may never do so.
    const float LongestSearch = 1;

    const float Size = 2.4f, Opening = 0.5f;

    [Inject] readonly Board board = null!;
    [Inject] readonly Pictures pictures = null!;

    /// Now they may appear.
    public bool IsComplete { get; private set; }

    protected override void Started() => Run(Play());

    IEnumerator<Wait> Play()
    {
        var places = board.World.Query<BombRewardTargetComponent, ItemSource, PositionComponent>();
        var latest = Time.Now + LongestSearch;
        yield return Wait.Until(() => !places.IsEmpty || Time.Now > latest);
        if (!places.IsEmpty)
        {
            ShowPresent();
            yield return Wait.Seconds(Opening);
            board.Views.Sounds.Invoke(M3SoundEvent.OpenGiftBox);
            BolideFlight? last = null;
            foreach (var place in places)
                last = board.Flights.CreateBooster(board.World.Get<PositionComponent>(place).Position, board.World.Get<ItemSource>(place).VisualTag);
            // The cells may have gone while the present opened.
            yield return Wait.Until(() => last is null || last.IsLanding);
        }
        IsComplete = true;
        Object.Destroy();
    }

    void ShowPresent()
    {
        var sprite = pictures["interface/gift"];
        var present = new SceneObject("Present", new SpriteRenderer(sprite) { SortingOrder = BoardOrder.Flights - 2 });
        var full = Size / sprite.Size.Y;
        var motion = new Animator();
        motion.Layer().State("Open", new Clip("Open").Scale(present, (0, 0), (0.3f, full, Ease.Overshoot),
            (Opening - 0.08f, full * 0.85f), (Opening, full * 1.2f, Ease.Out), (Opening + 0.25f, 0, Ease.In)));
        Object.Position = new(board.Camera.SeenPosition, 0);
        Object.Add(motion);
        Object.Add(present);
    }
}
