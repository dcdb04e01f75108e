namespace Cloudlift.Game.Match3;

/// How often the board may be mixed in a row, and how often it still may.
public record struct ReshuffleAttemptComponent(int DefValue, int Count)
{
    /// After a move of the player, or when one was found.
    public void Renew() => Count = DefValue;
}

/// Seconds until the items are mixed.
public record struct ReshuffleProcessComponent(float Delay);
