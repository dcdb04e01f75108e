using System.Numerics;
using System.Runtime.InteropServices;
using Cloudlift.Engine.Drawing;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Screen;

namespace Cloudlift.Game.Map.Rewards;

/// One picture on its way. Without a target it goes to the player's people.
public record struct RewardItem(int ItemId, Sprite Icon, RewardTarget? Target, int Amount, bool IsQuestItem)
{
    /// Where it comes to lie, from where it came out, and how high it jumps on the way.
    internal Vector2 Spot;
    internal float Hop;

    internal Vector2 Place;
    internal bool IsOver;
}

/// All that comes out of one thing at one time.
public sealed class RewardAnimation(Vector2 source, DropParams dropParams, List<RewardItem> items)
{
    const float Jump = 0.42f, SecondJump = 0.2f;

    /// Half as wide as somebody with a coin beside them, and their height, in units of the map.
    const float HalfPerson = 0.6f, Person = 1.2f;

    float age;
    float? hurriedAt;

    public bool IsRunning { get; internal set; } = items.Count > 0;

    public Span<RewardItem> Items => CollectionsMarshal.AsSpan(items);

    internal ScreenHold? TouchBlock { get; init; }

    /// Seconds until the first one comes out.
    internal float After { init => age = -value; }

    /// A second. So all leave within one, however many there are.
    float Rate => Math.Max(dropParams.MinRate, items.Count);

    /// Seconds since the item came out; below 0 it hasn't yet.
    public float AgeOf(int item) => age - item / Rate;

    /// Seconds since it took off towards its target; below 0 it lies there.
    public float FlightOf(int item)
    {
        var flight = AgeOf(item) - items.Count / Rate - (items[item].IsQuestItem ? dropParams.QuestItemDragDelay : dropParams.DragDelay);
        return hurriedAt is { } from ? Math.Max(flight, Math.Min(AgeOf(item) - Jump, age - from)) : flight;
    }

    /// Somebody waits for it: what lies there takes off now, what still comes as soon as it has landed.
    internal void Hurry() => hurriedAt ??= age;

    /// In front of the thing, so that it can be seen, and beside whoever stands there: a heap of many lies wider.
    internal void Begin(Random random, Vector2 person)
    {
        var radius = dropParams.Radius * (1 + Math.Min(items.Count, 40) / 60f);
        foreach (ref var item in Items)
        {
            var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
            item.Spot = new Vector2(cos, -MathF.Abs(sin) * 0.5f) * (0.35f + 0.65f * random.NextSingle()) * radius;
            var beside = source + item.Spot - person;
            if (MathF.Abs(beside.X) < HalfPerson && beside.Y is > 0 and < Person)
                item.Spot.X += beside.X < 0 ? -HalfPerson : HalfPerson;
            item.Hop = dropParams.Height * (0.7f + 0.6f * random.NextSingle());
            item.Place = source;
        }
    }

    internal void Advance(float seconds) => age += seconds;

    /// Out in a bow, a small jump more, and there it lies.
    internal void Drop(ref RewardItem item, float seconds)
    {
        var way = Math.Min(seconds / Jump, 1);
        var again = Math.Clamp((seconds - Jump) / SecondJump, 0, 1);
        item.Place = source + item.Spot * way + new Vector2(0, 4 * item.Hop * (way * (1 - way) + 0.2f * again * (1 - again)));
    }

    /// Sixty times a second a part of what is left, towards a point that itself moves from where it lay to the target, across and up at its own pace.
    internal void Steer(ref RewardItem item, float seconds, Vector2 target, float frame)
    {
        const float Step = 1 / 60f;
        // A late frame goes the same way as several short ones.
        for (var left = Math.Min(frame, seconds); left > 0; left -= Step)
        {
            var (from, now) = (source + item.Spot, seconds - Math.Max(left - Step, 0));
            var goal = from + (target - from) * new Vector2(Share(dropParams.ForceX, now), Share(dropParams.ForceY, now));
            item.Place += (goal - item.Place) * (1 - MathF.Pow(1 - Share(dropParams.SmoothFactor, now), Math.Min(left, Step) / Step));
        }

        static float Share(Engine.Animation.Curve curve, float at) => Math.Clamp(curve.Evaluate(at), 0, 1);
    }
}
