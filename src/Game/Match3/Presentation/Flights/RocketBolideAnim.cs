using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// One of the two halves of a fired rocket: fire and sparks behind it, and light on every cell it has crossed.
public sealed class RocketBolideAnim : Component, IPoolAnimation, ILateUpdated
{
    const float HighlightDuration = 0.55f, HighlightDelay = 0;

    // For each cell of the way.
    const float PuffsPerCell = 2.2f, GlitterPerCell = 4.5f;

    // From the middle of the rocket to its tail; how quickly it grows out of the item, and its flame flickers.
    const float Tail = 0.34f, GrowthSeconds = 0.09f, FlickerSpeed = 70;

    /// In cells. It gathers speed, and falls so far behind the sweep that clears its line: pieces take a moment to light up,
    /// and should do so when it reaches them, not behind it.
    const float Behind = 1.5f;

    [Inject] readonly Board board = null!;
    [Inject] readonly Pictures pictures = null!;

    Match3AnimationContext? running;
    Entity bolide;
    SceneObject flame = null!;
    /// Where it starts, where the sweep has been before and after the rules' last step, and where it was seen last.
    Vector3 start, sweptBefore, swept, last;
    Cell cell;
    float age, puffs, glitter;

    internal static SceneObject Build() => new("RocketBolide", new RocketBolideAnim());

    public AnimationId Id { get; } = new(ComponentType.Of<RocketComponent>(), 0);
    public float AnimationLength => 0;
    public bool IsAvailable => running is null;

    protected override void Created()
    {
        Object.Add(new SceneObject("Streak", new SpriteRenderer(pictures["effects/trail"])
        {
            SortingOrder = BoardOrder.Flights - 2, Glow = 0.5f, Tint = Color.Parse("#ffb347"), Size = new(3.4f, 0.95f),
        }));
        flame = new SceneObject("Flame", new SpriteRenderer(pictures["effects/flame"]) { SortingOrder = BoardOrder.Flights - 1, Glow = 0.3f })
        {
            Position = new(-Tail, 0, 0), Rotation = -90,
        };
        Object.Add(flame);
        Object.Add(new SceneObject("Rocket", new SpriteRenderer(pictures["board/rocket_flying"]) { SortingOrder = BoardOrder.Flights }));
    }

    public void Init(Vector3 position)
    {
        Object.WorldPosition = start = position;
        Object.Active = true;
    }

    public void Init(Match3AnimationContext context, in BolideInfo info)
    {
        (running, last, age, puffs, glitter) = (context, info.Position, 0, 0, 0);
        sweptBefore = swept = info.Position;
        // The picture points to the right, the angle counts from upwards.
        Object.Rotation = float.RadiansToDegrees(info.Angle) + 90;
        cell = board.Positions.GetTile(info.Position);
        Light(cell);
        context.Sparks.Emit(SparkLook.Embers, 4, info.Position);
        context.Sparks.Emit(SparkLook.Dust, 2, info.Position);
        foreach (var other in board.World.Query<RocketBolideVisualComponent>())
            if (board.World.Get<RocketBolideVisualComponent>(other).Index == info.IndexBolide)
                bolide = other;
        LateUpdate();
    }

    public void UpdatePosition(Vector3 position) => (sweptBefore, swept) = (swept, position);

    public void Release()
    {
        running = null;
        Object.Active = false;
    }

    void IPoolAnimation.Destroy() => Object.Destroy();

    public void LateUpdate()
    {
        if (running is null)
            return;
        if (!board.World.Exists(bolide))
        {
            Release();
            return;
        }
        age += Time.Delta * board.Settings.GetParam(M3Setting.RocketBolideAnimationSpeed, 1);
        var flicker = MathF.Sin(age * FlickerSpeed);
        flame.Scale = new(0.95f - 0.12f * flicker, 0.85f + 0.2f * flicker);
        Object.Scale = new(Math.Min(1, 0.4f + 0.6f * age / GrowthSeconds));

        var sweep = Vector3.Lerp(swept, sweptBefore, board.Unseen);
        var way = Vector3.Distance(start, sweep);
        if (way > 0)
            Object.WorldPosition = Vector3.Lerp(start, sweep, 1 - Behind * (1 - MathF.Exp(-way / Behind)) / way);
        var place = Object.WorldPosition;
        Scatter(SparkLook.Exhaust, PuffsPerCell, ref puffs, place);
        Scatter(SparkLook.Glitter, GlitterPerCell, ref glitter, place);
        last = place;
        LightTo(board.Positions.GetTile(place));
    }

    /// Spread evenly over the way since the last frame, however long that was.
    void Scatter(SparkLook look, float perCell, ref float due, Vector3 place)
    {
        var way = (place - last).Length();
        if (way <= 0)
            return;
        due += way * perCell;
        for (; due >= 1; due--)
            running!.Sparks.Emit(look, 1, Vector3.Lerp(place, last, Math.Min(1, (due - 1) / (way * perCell))));
    }

    /// A long frame may carry it over several cells: none is left out.
    void LightTo(Cell now)
    {
        for (; cell != now; Light(cell))
            cell += new Cell(Math.Sign(now.X - cell.X), Math.Sign(now.Y - cell.Y));
    }

    void Light(Cell at) => running!.FieldHighlights.Highlight(at, HighlightDuration, HighlightDelay);
}
