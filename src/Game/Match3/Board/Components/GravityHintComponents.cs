namespace Cloudlift.Game.Match3;

/// Exists when places of the level have gravities of their own.
public struct GravityLevelComponent;

/// A glow that runs along the way items fall; back to the start when the board moves.
public record struct GravityHintComponent(Cell StartPosition);
public record struct GravityHintDelayComponent(float Delay);
public struct GravityHintIdleComponent;
public struct GravityHintActiveComponent;
public struct GravityHintAwaitComponent;
