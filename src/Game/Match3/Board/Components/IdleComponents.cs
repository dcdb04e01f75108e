namespace Cloudlift.Game.Match3;

/// Exists while nothing moves on the board; seconds since it came to rest.
public record struct IdleComponent(float IdleTime);
public struct ActiveComponent;
/// Lets the idle state be looked for, and start boosters be placed.
public struct PermissionComponent;
