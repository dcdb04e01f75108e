using Cloudlift.Game.Library;

namespace Cloudlift.Game.Match3;

/// Turn so many moves into bombs.
public record struct MovesToBombsComponent(int MovesCount);
/// An item chosen to become a bomb.
public record struct ConversionMarkComponent(RebuyRewardType Bomb);

/// Set off all bombs.
public struct BombAutoActivationComponent;
/// Was there when that began.
public struct FirstWaveBombComponent;
public record struct BombDelayedActivationComponent(float Delay);
