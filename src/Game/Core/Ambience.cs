using Cloudlift.Engine.Scene;

namespace Cloudlift.Game;

/// The times by which islands and boards move of themselves. They go in steps: in between a view in which nothing else happens looks the same,
/// and need not be drawn again. Every step of a slower one is one of the others too.
public static class Ambience
{
    /// How many steps a second something makes, and how many while nobody touches the game: those of every second frame that is shown then.
    readonly record struct Pace(float Usual, float Unwatched)
    {
        public float Of(GameTime time) => time.IsUnwatched ? Unwatched : Usual;
    }

    static readonly Pace quick = new(30, 7.5f), slow = new(6, 2.5f), slowest = new(3, 1.25f);

    /// For what is small and flies: gulls, leaves, smoke.
    public static float Now(GameTime time) => Stepped(time, quick.Of(time));

    /// For what is large and moves a little: sea, trees, lamps. A step is about a pixel.
    public static float Slow(GameTime time) => Stepped(time, slow.Of(time));

    /// For what fills the view and hardly moves: clouds. A step is less than a pixel.
    public static float Slowest(GameTime time) => Stepped(time, slowest.Of(time));

    /// For what moves by an animation of its own, and has no end: whether another step of <see cref="Now"/> begins in this frame.
    public static bool Steps(GameTime time) => (int)(time.Now * quick.Of(time)) != (int)((time.Now - time.Delta) * quick.Of(time));

    static float Stepped(GameTime time, float steps) => (int)(time.Now * steps) / steps;
}
