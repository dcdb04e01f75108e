/*
 * Runs one colour bomb beam on a clock of seconds that Play sets. Play collects the targets and
 * spreads their starts between IntroDelay and end; Update moves the clock, launches rays, notes
 * which targets have gone and hands the object back to its controller once nothing is left to
 * show. Draw derives the whole picture from that state and changes none of it. While owner is null
 * the beam is idle, and Update and Draw do nothing.
 */
using System.Numerics;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Engine.Sound.Events;

namespace Cloudlift.Game.Match3;

/// The colour bomb rises, spins, and sends a ray to each of its targets in turn. What is hit glows until it goes;
/// in a combo it shows the bomb that it turns into.
public sealed class RainbowBombAnimator : Drawable, IUpdated
{
    /// Before the first ray; and how long one is on its way at most, however far its target is.
    const float IntroDelay = 0.2f, LongestFlight = 0.15f;

    /// The bomb goes in a last flash.
    const float Outro = 0.4f;

    static readonly (ComponentType Type, VisualTags Booster)[] Boosters =
    [
        (ComponentType.Of<PlaneAnimComponent>(), VisualTags.Boomerang), (ComponentType.Of<BombAnimComponent>(), VisualTags.Bomb),
        (ComponentType.Of<VRocketAnimComponent>(), VisualTags.RocketVertical), (ComponentType.Of<HRocketAnimComponent>(), VisualTags.RocketHorizontal),
    ];

    /// <summary>
    /// Rounding gathers views that sit slightly off their row: heights 3.98 and 4.03 both count as
    /// 4 and are ordered by X.
    /// </summary>
    static readonly Comparison<RainbowItemRay> FromTop = static (a, b) =>
        MathF.Round(a.Place.Y) != MathF.Round(b.Place.Y) ? b.Place.Y.CompareTo(a.Place.Y) : a.Place.X.CompareTo(b.Place.X);

    static readonly Color White = Color.Parse("#ffffff");

    [Inject] readonly Board board = null!;
    [Inject] readonly Pictures pictures = null!;

    readonly List<RainbowItemRay> targets = [];
    RainbowExplosionController? owner;
    Match3AnimationContext context = null!;
    Sprite ball = null!, glow = null!, ring = null!, rays = null!, beam = null!;
    SoundEventId rainbowLoopId = SoundEventId.Empty;
    Color colour;
    /// <summary>
    /// Both time and end are in seconds of the beam; releaseDelay is how long a glow fades after
    /// its target goes, and raySpeed is in world units per second.
    /// </summary>
    float time, end, releaseDelay, raySpeed;
    bool isCollecting, isOver;

    protected override void Created()
    {
        // One above the ordinary explosions, which use BoardOrder.Explosions itself.
        SortingOrder = BoardOrder.Explosions + 1;
        (ball, glow, ring) = (pictures["board/diskoBall"], pictures["effects/glow"], pictures["effects/shock_ring"]);
        (rays, beam) = (pictures["effects/rays"], pictures["effects/beam"]);
    }

    internal void Play(RainbowExplosionController controller, Match3AnimationContext with, IReadOnlyCollection<AnimationTarget> shotAt,
        VisualTags targetTag, Vector3 position, float duration)
    {
        (owner, context, time, isCollecting, isOver) = (controller, with, board.SeenOfNew, false, false);
        // A shorter duration is raised to the intro, or the step between rays would be negative.
        end = Math.Max(duration, IntroDelay);
        releaseDelay = board.Settings.GetParam(M3Setting.RainbowItemReleaseDelay, 0.3f);
        raySpeed = board.Settings.GetParam(M3Setting.RainbowRaySpeed, 30);
        // White stands in when the kind has no look or its look names no flash colour.
        colour = board.Kinds.Of(targetTag).Look?.FlashColour ?? White;
        Object.WorldPosition = position with { Z = 0 };

        targets.Clear();
        foreach (var target in shotAt)
            if (target.TargetView is M3ViewController view)
                targets.Add(new RainbowItemRay { Target = view, Item = view.LinkedEntity,
                    Booster = BoosterOf(target.AnimationType), Place = PlaceOf(view.Object) });
        // New bombs go off from the top row down, the first while the last ray is still on its way.
        if (targets.Exists(static ray => ray.Booster != null))
            targets.Sort(FromTop);
        // With an end of 1.2 and four targets the step is 0.25, so rays leave at 0.2, 0.45, 0.7
        // and 0.95. An empty list gives no usable step, but then the loop below does not run
        // either.
        var step = (end - IntroDelay) / targets.Count;
        for (var i = 0; i < targets.Count; i++)
            targets[i] = targets[i] with { Start = IntroDelay + step * i };
        board.Views.Sounds.Invoke(M3SoundEvent.RainbowStart);
        rainbowLoopId = board.Views.Sounds.Set(M3SoundEvent.RainbowLoop);
    }

    /// <summary>
    /// Null, for a missing type or one outside the table, means that the target keeps its own
    /// picture and only glows.
    /// </summary>
    Sprite? BoosterOf(ComponentType? type)
    {
        foreach (var (known, booster) in Boosters)
            if (known == type)
                return pictures[board.Kinds.Of(booster).Look!.Picture!];
        return null;
    }

    protected override void TurnedOff() => StopRainbowLoopSound();

    /// <summary>
    /// Finish and TurnedOff both come here, so a beam switched off midway ends its loop too.
    /// Resetting the id makes a second call do nothing.
    /// </summary>
    void StopRainbowLoopSound()
    {
        if (rainbowLoopId == SoundEventId.Empty)
            return;
        board.Views.Sounds.Clear(M3SoundEvent.RainbowLoop, rainbowLoopId);
        rainbowLoopId = SoundEventId.Empty;
    }

    // ---- Its course

    public void Update()
    {
        if (owner is null)
            return;
        time += Time.Delta;
        if (!isCollecting && time >= IntroDelay)
            StartCollect();
        if (!isOver && time >= end)
            Finish();

        // The beam is held until the last flash is over, all targets have gone and their glows
        // have faded. With an end of 1.2 and a release delay of 0.3, a last target that goes at
        // 1.5 keeps it until 1.8 instead of 1.6.
        var isBusy = time < end + Outro;
        for (var i = 0; i < targets.Count; i++)
        {
            // The ray is a struct, so this is a copy, and changes count only once it is written
            // back below.
            var ray = targets[i];
            if (ray.Gone is { } gone)
            {
                isBusy |= time < gone + releaseDelay;
                continue;
            }
            // Tested before the launch: a target that goes before its ray's turn is never shot at,
            // and nothing is drawn for it.
            if (ray.IsTargetGone(board.World))
                ray.Gone = time;
            else if (!ray.HasLeft && time >= ray.Start)
                Shoot(ref ray);
            else if (ray.HasLeft && ray.Booster != null && time >= ray.Start + ray.Flight)
                ray.Target.HideVisual();
            isBusy = true;
            targets[i] = ray;
        }
        if (!isBusy)
            Cleanup();
    }

    /// The targets darken while the rays are on their way, and light up when they go.
    void StartCollect()
    {
        isCollecting = true;
        var lights = context.FieldHighlights;
        var collecting = end - IntroDelay;
        var step = collecting / targets.Count;
        foreach (var ray in targets)
            if (!ray.IsTargetGone(board.World))
            {
                // Read from the view as it stands now, as ray.Place still holds the position from
                // Play.
                var cell = board.Positions.GetTile(PlaceOf(ray.Target.Object));
                lights.Shadow(cell, step + 2 * lights.FadeDuration, collecting - lights.FadeDuration);
                lights.Highlight(cell, 0.45f, collecting);
            }
    }

    void Shoot(ref RainbowItemRay ray)
    {
        ray.HasLeft = true;
        ray.Place = PlaceOf(ray.Target.Object);
        // At speed 30 a target 3 units away is reached in 0.1 seconds, while one at 9 units would
        // need 0.3 and is cut to 0.15. The lower bound of 1 keeps a zero or negative setting from
        // spoiling the division.
        ray.Flight = Math.Min(Vector2.Distance(ray.Place, PlaceOf(Object)) / Math.Max(raySpeed, 1), LongestFlight);
        board.Views.Sounds.Invoke(M3SoundEvent.RainbowShot);
        board.Views.Sounds.Invoke(M3SoundEvent.RainbowItem);
        context.Sparks.Emit(SparkLook.Frost, 3, new(ray.Place, 0));
    }

    static Vector2 PlaceOf(SceneObject thing) => new(thing.WorldPosition.X, thing.WorldPosition.Y);

    /// <summary>
    /// Comes once, at end. From then on isOver hides the beams, while the glows stay until their
    /// targets have gone and faded.
    /// </summary>
    void Finish()
    {
        isOver = true;
        StopRainbowLoopSound();
        board.Views.Sounds.Invoke(M3SoundEvent.CollectRainbow);
        context.Sparks.Emit(SparkLook.Confetti, 36, Object.WorldPosition);
        context.Sparks.Emit(SparkLook.Embers, 14, Object.WorldPosition);
        context.Camera?.Shake(0.05f);
    }

    /// <summary>
    /// The owner is needed for the call and cleared after it; null is what stops further updates
    /// and drawing.
    /// </summary>
    void Cleanup()
    {
        targets.Clear();
        owner!.Free(this);
        owner = null;
    }

    // ---- Its picture

    protected override Texture? MainTexture => glow.Texture;

    protected override void Draw(DrawList list)
    {
        if (owner is null)
            return;
        var centre = PlaceOf(Object);
        foreach (var ray in targets)
            if (ray.HasLeft)
                DrawRay(list, centre, ray);
        // The booster pops up where the ray strikes. Once its target has gone it keeps its size
        // for the first half of the release delay and shrinks in the second: with a quarter left
        // it is at half size.
        foreach (var ray in targets)
            if (ray.HasLeft && ray.Booster is { } booster && time >= ray.Start + ray.Flight && Left(ray) is > 0 and var left)
                Show(list, booster, ray.Place, Pop(time - ray.Start - ray.Flight) * Math.Min(1, left * 2), 0, White, 1, 0);
        DrawBall(list, centre);
    }

    /// 1 until the target goes, then down to 0.
    float Left(in RainbowItemRay ray) => ray.Gone is { } gone ? 1 - (time - gone) / releaseDelay : 1;

    void DrawRay(DrawList list, Vector2 from, in RainbowItemRay ray)
    {
        var left = Left(ray);
        if (left <= 0)
            return;
        var since = time - ray.Start;
        // A flight of zero, for a target at the bomb's own place, counts as arrived and avoids a
        // division by zero.
        var tip = Vector2.Lerp(from, ray.Place, ray.Flight > 0 ? Math.Clamp(since / ray.Flight, 0, 1) : 1);
        var way = tip - from;
        // Bright when it strikes, a thread until the end.
        var strike = Math.Clamp(1 - (since - ray.Flight) / 0.25f, 0, 1);
        // A ray that has hardly left has no useful direction, so its beam waits for some length.
        if (!isOver && way.Length() is > 0.01f and var length)
        {
            // The beam is scaled along X, turned, and then set at the midpoint between bomb and
            // tip. Its thickness is 0.42 in flight and thins to 0.12 within a quarter of a second
            // after the strike.
            var place = Matrix3x2.CreateScale(length, 0.12f + 0.3f * strike) * Matrix3x2.CreateRotation(MathF.Atan2(way.Y, way.X));
            (place.M31, place.M32) = ((from.X + tip.X) / 2, (from.Y + tip.Y) / 2);
            list.Use(beam.Texture, Material, Own);
            list.Quad(place, Rect.Around(Vector2.Zero, Vector2.One), beam.Picture, new Look(colour.WithAlpha(0.45f + 0.55f * strike)) { Glow = 0.6f });
        }
        // Until it lands only a bright head travels along; the glow and ring on the target come
        // after.
        if (since < ray.Flight)
        {
            Show(list, glow, tip, 0.9f, 0, White, 1, 0.8f);
            return;
        }
        // The start time shifts the phase, so that the targets do not all pulse in step.
        var pulse = 1 + 0.08f * MathF.Sin(time * 16 + ray.Start * 20);
        Show(list, glow, ray.Place, (1.5f + 0.7f * strike) * pulse, 0, colour, 0.85f * left, 0.7f);
        Show(list, ring, ray.Place, 0.95f * pulse + 0.5f * strike, 0, White, 0.75f * left, 0.9f);
    }

    void DrawBall(DrawList list, Vector2 at)
    {
        // Stays 0 until end and reaches 1 when the outro is over, after which nothing of the ball
        // is drawn.
        var gone = Math.Clamp((time - end) / Outro, 0, 1);
        if (gone >= 1)
            return;
        var risen = Pop(time);
        var tension = Math.Clamp(time / end, 0, 1);
        var tremble = 0.04f * tension * new Vector2(MathF.Sin(time * 61), MathF.Cos(time * 53));
        Show(list, glow, at, (2.4f + 1.4f * tension) * risen + 4 * gone, 0, colour, 0.9f * (1 - gone), 0.6f);
        Show(list, rays, at, (2 + 1.6f * tension) * risen + 3 * gone, time * 90, White, 0.75f * (1 - gone), 0.9f);
        if (gone > 0)
            Show(list, ring, at, 1 + 5 * gone, 0, White, 1 - gone, 0.8f);
        // The ball is shrunk to nothing after 0.35 of the outro, 0.14 seconds, while the lights go
        // on spreading and fading for all 0.4.
        if (gone < 0.35f)
            Show(list, ball, at + tremble, (1 + 0.35f * risen + 0.2f * tension) * (1 - gone / 0.35f), -time * 160, White, 1, 0);
    }

    /// From 0 a little beyond 1, and back.
    static float Pop(float seconds) => Ease.Overshoot.Apply(Math.Clamp(seconds / 0.25f, 0, 1));

    /// <summary>
    /// Scaling and turning happen about the sprite's centre; the position is written into the
    /// matrix last, so neither of them moves it.
    /// </summary>
    void Show(DrawList list, Sprite sprite, Vector2 at, float size, float degrees, Color tint, float opacity, float shine)
    {
        var place = Matrix3x2.CreateScale(size) * Matrix3x2.CreateRotation(float.DegreesToRadians(degrees));
        (place.M31, place.M32) = (at.X, at.Y);
        list.Use(sprite.Texture, Material, Own);
        list.Quad(place, Rect.Around(Vector2.Zero, Vector2.One), sprite.Picture, new Look(tint.WithAlpha(opacity)) { Glow = shine });
    }
}
