using Cloudlift.Engine.Chance;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Sound.Events;

public enum AudioClipSelectorType { RandomClip, RandomWithoutRepeat, Ordered }

/// Which of several clips comes next: each call gives an index, or -1 while there are no clips.
public delegate int AudioClipSelector();

public static class AudioClipSelectors
{
    public static AudioClipSelector RandomClip(IReadOnlyList<AudioClip> clips, RandomHelper random) =>
        () => clips.Count == 0 ? -1 : random.Next(clips.Count);

    /// Any first, then any but the last one.
    public static AudioClipSelector RandomWithoutRepeat(IReadOnlyList<AudioClip> clips, RandomHelper random)
    {
        var last = -1;
        return () =>
        {
            if (clips.Count < 2)
                return clips.Count - 1;
            last = last < 0 ? random.Next(clips.Count) : (last + 1 + random.Next(clips.Count - 1)) % clips.Count;
            return last;
        };
    }

    /// Climbs through the clips while calls come quickly, stays on the last one, and begins again after a pause.
    public static AudioClipSelector Ordered(IReadOnlyList<AudioClip> clips, GameTime time, float resetAfter)
    {
        var (last, at) = (-1, 0.0);
        return () =>
        {
            if (clips.Count == 0)
                return -1;
            last = last < 0 || time.UnscaledNow - at > resetAfter ? 0 : Math.Min(last + 1, clips.Count - 1);
            at = time.UnscaledNow;
            return last;
        };
    }

    /// One after the other, then again from the first.
    public static AudioClipSelector InTurn(IReadOnlyList<AudioClip> clips)
    {
        var last = -1;
        return () => clips.Count == 0 ? -1 : last = (last + 1) % clips.Count;
    }
}
