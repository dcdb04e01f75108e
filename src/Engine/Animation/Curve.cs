namespace Cloudlift.Engine.Animation;

/// A value at a time in seconds; the ease says how it is reached from the key before.
public readonly record struct Key(float Time, float Value, Ease Ease = Ease.Smooth)
{
    public static implicit operator Key((float Time, float Value) key) => new(key.Time, key.Value);
    public static implicit operator Key((float Time, float Value, Ease Ease) key) => new(key.Time, key.Value, key.Ease);
}

/// A value over time. Before the first and after the last key it stands still.
public sealed class Curve
{
    readonly Key[] keys;

    public Curve(params ReadOnlySpan<Key> keys)
    {
        if (keys.Length == 0)
            throw new ArgumentException("A curve needs a key");
        for (var i = 1; i < keys.Length; i++)
            if (keys[i].Time < keys[i - 1].Time)
                throw new ArgumentException($"The keys of a curve must be in order: {keys[i].Time} comes after {keys[i - 1].Time}");
        this.keys = keys.ToArray();
    }

    public static Curve Line(float from, float to, float seconds) => new((0, from), (seconds, to, Ease.Linear));

    /// The time of the first key.
    public float Start => keys[0].Time;

    /// The time of the last key.
    public float Length => keys[^1].Time;

    public float Evaluate(float time)
    {
        if (time < keys[0].Time)
            return keys[0].Value;
        for (var i = 1; i < keys.Length; i++)
        {
            ref readonly var to = ref keys[i];
            if (time >= to.Time)
                continue;
            ref readonly var from = ref keys[i - 1];
            return from.Value + (to.Value - from.Value) * to.Ease.Apply((time - from.Time) / (to.Time - from.Time));
        }
        return keys[^1].Value;
    }
}
