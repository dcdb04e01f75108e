namespace Cloudlift.Game.Match3;

/// Turn so many moves into bombs.
public record struct MovesToBombsComponent(int MovesCount);
/// An item chosen to become a bomb.
public struct ConversionMarkComponent;

/// Set off all bombs.
public struct BombAutoActivationComponent;
/// With that request: what still lines up leaves no more bombs, so that the end comes.
public struct LastBombsComponent;
/// Was there when that began.
public struct FirstWaveBombComponent;
public record struct BombDelayedActivationComponent(float Delay);
