using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Map.Ground;

/// The times by which the map moves of itself. They go in steps: in between a map on which nothing else happens looks the same,
/// and need not be drawn again. Every step of a slower one is one of the others too.
public static class Ambience
{
    const float StepsASecond = 30, SlowSteps = 10, SlowestSteps = 5;

    /// While nobody touches the game everything goes in so much larger steps: those of every second frame that is shown then.
    const float Unwatched = 4;

    /// For what is small and flies: gulls, leaves, smoke.
    public static float Now(GameTime time) => Stepped(time, time.IsUnwatched ? StepsASecond / Unwatched : StepsASecond);

    /// For what is large and moves a little: sea, trees, lamps. A step is about a pixel.
    public static float Slow(GameTime time) => Stepped(time, time.IsUnwatched ? SlowSteps / Unwatched : SlowSteps);

    /// For what fills the view and hardly moves: clouds. A step is less than a pixel.
    public static float Slowest(GameTime time) => Stepped(time, time.IsUnwatched ? SlowestSteps / Unwatched : SlowestSteps);

    /// For what moves by an animation of its own, and has no end: whether another step of <see cref="Now"/> begins in this frame.
    public static bool Steps(GameTime time) => (int)(time.Now * StepsASecond) != (int)((time.Now - time.Delta) * StepsASecond);

    static float Stepped(GameTime time, float steps) => (int)(time.Now * steps) / steps;
}
