namespace Cloudlift.Game.Match3;

// An explosion is an entity of its own: Action and Explosion, the cell, the place in the world, and the kind that went off.

public struct ActionComponent;
public struct ExplosionComponent;
public record struct ActionDelayComponent(float Delay);

/// On the bomb: its explosion has been made.
public struct ExplosionCreatedComponent;

// Kinds that explode besides the bombs themselves; their areas stand in BombAreaHelper.

public struct RocketExplodedComponent;
public struct PlaneExplodedComponent;
public struct PlaneComboExplodedComponent;
/// Two area bombs.
public struct ComboBombComponent;
/// A rocket and an area bomb.
public struct BombRocketExplosionComponent;
/// Two colour bombs: hits every wall as well.
public struct RainbowComboBombComponent;
public struct MiniHammerBombComponent;
