namespace Cloudlift.Engine.Scene;

/// The game's clocks, all in seconds. Game time stands still while <see cref="Scale"/> is 0;
/// windows over the board do that, so their own animations run on unscaled time.
public sealed class GameTime
{
    /// A constant some rules count with; nothing is stepped by it.
    public const float FixedStep = 0.02f;

    /// Starts above zero: "never happened" is a time of 0.
    public double Now { get; private set; } = 1;
    public double UnscaledNow { get; private set; } = 1;

    public float Scale { get; set; } = 1;
    public float Delta { get; private set; }
    public float UnscaledDelta { get; private set; }

    /// Nobody has touched the game for a while, or they work beside it: what only drifts may go in longer steps.
    public bool IsUnwatched { get; set; }

    /// Frames since the start, the first one being 1.
    public int Frame { get; private set; }

    internal void Advance(float seconds)
    {
        Frame++;
        UnscaledDelta = seconds;
        Delta = seconds * Scale;
        UnscaledNow += UnscaledDelta;
        Now += Delta;
    }
}
