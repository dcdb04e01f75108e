using System.Numerics;
using Cloudlift.Engine.Animation;

namespace Cloudlift.Game.Map.Timelines;

/// A value in the course of a scene. Each line takes over from wherever the ones before it are, within its time, and then holds:
/// so lines may overlap, and any moment can be looked at by itself.
abstract class SceneValue<T>(T first)
{
    readonly record struct Key(float At, float For, Ease Ease, T Value);

    readonly List<Key> keys = [];

    public T First { get; set; } = first;
    public bool IsEmpty => keys.Count == 0;

    /// In the order of time.
    public void Add(SceneLine line, T value) => Add(line.At, line.For, line.Ease, value);

    public void Add(float at, float seconds, Ease ease, T value)
    {
        var index = keys.Count;
        while (index > 0 && keys[index - 1].At > at)
            index--;
        keys.Insert(index, new(at, seconds, ease, value));
    }

    public T At(float time)
    {
        var (from, value) = (keys.Count - 1, First);
        while (from >= 0 && keys[from] is var done && done.At + done.For > time)
            from--;
        if (from >= 0)
            value = keys[from].Value;
        for (var i = from + 1; i < keys.Count && keys[i] is var key && key.At <= time; i++)
            value = Mix(value, key.Value, Share(time, key.At, key.For, key.Ease));
        return value;
    }

    protected abstract T Mix(T from, T to, float share);

    public static float Share(float time, float at, float seconds, Ease ease) => time >= at + seconds ? 1 : ease.Apply((time - at) / seconds);
}

sealed class SceneNumber(float first) : SceneValue<float>(first)
{
    protected override float Mix(float from, float to, float share) => from + (to - from) * share;
}

sealed class SceneColor(Engine.Drawing.Color first) : SceneValue<Engine.Drawing.Color>(first)
{
    protected override Engine.Drawing.Color Mix(Engine.Drawing.Color from, Engine.Drawing.Color to, float share) => Engine.Drawing.Color.Lerp(from, to, share);
}

/// What is so at once, and since when.
sealed class SceneSteps<T>(T first)
{
    readonly List<(float At, T Value)> steps = [];

    public bool IsEmpty => steps.Count == 0;

    /// Of the same moment the later one counts.
    public void Add(float at, T value)
    {
        var index = steps.Count;
        while (index > 0 && steps[index - 1].At > at)
            index--;
        steps.Insert(index, (at, value));
    }

    public (float At, T Value) At(float time)
    {
        for (var i = steps.Count - 1; i >= 0; i--)
            if (steps[i].At <= time)
                return steps[i];
        return (0, first);
    }

    /// For movements: what has passed by then when each step says how fast it goes.
    public float Sum(float time, Func<T, float> speed)
    {
        var (sum, from, now) = (0f, 0f, speed(first));
        for (var i = 0; i < steps.Count && steps[i].At <= time; i++)
        {
            sum += (steps[i].At - from) * now;
            (from, now) = (steps[i].At, speed(steps[i].Value));
        }
        return sum + (time - from) * now;
    }
}

/// Where something stands: its foot on the ground, so high above it, and turned by so many degrees.
readonly record struct Stance(Vector2 Foot, float Height = 0, float Turn = 0)
{
    public Vector2 Seen => Foot + new Vector2(0, Height);

    public static Stance Mix(Stance from, Stance to, float share) =>
        new(from.Foot + (to.Foot - from.Foot) * share, from.Height + (to.Height - from.Height) * share, from.Turn + (to.Turn - from.Turn) * share);
}
