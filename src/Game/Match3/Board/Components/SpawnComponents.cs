namespace Cloudlift.Game.Match3;

// On an item that turns into a bomb when it goes; ItemSource beside it names the bomb.

public record struct BombTarget(int FigureIndex);
/// The new bomb goes off after the delay.
public record struct DelayBombTarget(float Delay);
/// The bomb is a booster the player brought.
public struct BombRewardTargetComponent;

/// The bomb has been made.
public struct ProcessedComponent;
/// A bomb made in this frame.
public struct SpawnDelayComponent;
/// Seconds for which a new item is spared by delayed collection.
public record struct AfterSpawnDelayComponent(float Value);
