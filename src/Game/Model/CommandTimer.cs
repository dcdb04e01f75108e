namespace Cloudlift.Game.Model;

/// The clock of the game server: hearts, boosters and purchases follow it, so that changing the device's
/// clock gains nothing. Until the server has told its time it equals the device's.
public sealed class CommandTimer(TimeProvider? device = null)
{
    readonly TimeProvider device = device ?? TimeProvider.System;

    /// Seconds by which the server is ahead of the device.
    public double ServerDeltaTime { get; private set; }

    /// The server's time now, in Unix milliseconds.
    public void SetDelta(long serverTime) =>
        ServerDeltaTime = (DateTimeOffset.FromUnixTimeMilliseconds(serverTime) - device.GetUtcNow()).TotalSeconds;

    /// Unix milliseconds.
    public long GetRightTime() => Now.ToUnixTimeMilliseconds();

    /// Whole Unix seconds.
    public long GetRightSeconds() => Now.ToUnixTimeSeconds();

    DateTimeOffset Now => device.GetUtcNow().AddSeconds(ServerDeltaTime);
}
