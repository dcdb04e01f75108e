using Cloudlift.Game.Library;

namespace Cloudlift.Game.Match3;

/// Turn the moves left into bombs, one every so many seconds.
public record struct MovesToBombsComponent(int MovesCount, float ConversionDelay);
/// An item chosen to become a bomb.
public record struct ConversionMarkComponent(BoosterType BombType);

/// Set off all bombs.
public struct BombAutoActivationComponent;
/// Was there when that began.
public struct FirstWaveBombComponent;
public record struct BombDelayedActivationComponent(float Delay);
