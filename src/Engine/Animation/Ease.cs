namespace Cloudlift.Engine.Animation;

/// How a value gets from one key to the next.
public enum Ease
{
    /// Slow at both ends.
    Smooth,
    Linear,
    /// Starts slowly.
    In,
    /// Ends slowly.
    Out,
    /// Goes a little too far, and comes back: how soft things arrive.
    Overshoot,
    Bounce,
    /// Keeps the old value until the key.
    Hold,
}

public static class Easing
{
    /// The way travelled after this share of the time, both 0 to 1.
    public static float Apply(this Ease ease, float t)
    {
        switch (ease)
        {
            case Ease.Smooth: return t * t * (3 - 2 * t);
            case Ease.In: return t * t;
            case Ease.Out: return 1 - (1 - t) * (1 - t);
            case Ease.Overshoot:
            {
                const float pull = 1.70158f;
                var back = t - 1;
                return 1 + (pull + 1) * back * back * back + pull * back * back;
            }
            case Ease.Bounce:
            {
                const float n = 7.5625f, d = 2.75f;
                if (t < 1 / d) return n * t * t;
                if (t < 2 / d) return n * (t -= 1.5f / d) * t + 0.75f;
                if (t < 2.5f / d) return n * (t -= 2.25f / d) * t + 0.9375f;
                return n * (t -= 2.625f / d) * t + 0.984375f;
            }
            case Ease.Hold: return t < 1 ? 0 : 1;
            default: return t;
        }
    }
}
