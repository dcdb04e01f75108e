namespace Cloudlift.Engine.Animation;

/// One thing that a clip changes over time.
public abstract class Track
{
    /// The time of the last key.
    public abstract float Length { get; }

    /// Remembers the present value, so that a new clip can take over softly.
    public virtual void Begin() { }

    /// Weight 0 is the value at the beginning, 1 the track's own.
    public abstract void Apply(float time, float weight);
}

/// A number that follows a curve.
sealed class ValueTrack(Curve curve, Action<float> set, Func<float>? get) : Track
{
    float before;

    public override float Length => curve.Length;

    public override void Begin() => before = get?.Invoke() ?? 0;

    public override void Apply(float time, float weight)
    {
        var value = curve.Evaluate(time);
        set(weight >= 1 || get is null ? value : before + (value - before) * weight);
    }
}

/// A thing that changes at once at each key: a sprite, an active flag.
sealed class StepTrack<T>(Action<T> set, (float Time, T Value)[] keys) : Track
{
    int shown = -1;

    public override float Length => keys[^1].Time;

    public override void Begin() => shown = -1;

    public override void Apply(float time, float weight)
    {
        var at = 0;
        while (at + 1 < keys.Length && time >= keys[at + 1].Time)
            at++;
        if (at == shown)
            return;
        shown = at;
        set(keys[at].Value);
    }
}
