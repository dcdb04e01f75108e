using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Map.Ground;

/// The times by which the map moves of itself. They go in steps: in between a map on which nothing else happens looks the same,
/// and need not be drawn again. Every step of the slow one is one of the other.
public static class Ambience
{
    const int StepsASecond = 30, SlowSteps = 10, UnwatchedSteps = 5;

    /// For what is small and flies: gulls, leaves, smoke.
    public static float Now(GameTime time) => Stepped(time, StepsASecond);

    /// For what fills the view and hardly moves: sea, clouds, trees. A step is less than a pixel.
    public static float Slow(GameTime time) => Stepped(time, time.IsUnwatched ? UnwatchedSteps : SlowSteps);

    /// For what moves by an animation of its own, and has no end: whether another step of <see cref="Now"/> begins in this frame.
    public static bool Steps(GameTime time) => (int)(time.Now * StepsASecond) != (int)((time.Now - time.Delta) * StepsASecond);

    static float Stepped(GameTime time, int steps) => (int)(time.Now * steps) / (float)steps;
}
