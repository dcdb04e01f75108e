namespace Cloudlift.Game.Match3;

/// The area bomb.
public struct Bomb5ItemComponent;
public struct VRocketComponent;
public struct HRocketComponent;
public struct PlaneComponent;
/// The colour bomb. Ids count from 1 in each level.
public record struct RainbowBombComponent(int Id);
/// Hits its own cell only, and has no picture.
public struct PointBombComponent;
/// Shows where a plane is going to land.
public struct PlaneMarkComponent;
