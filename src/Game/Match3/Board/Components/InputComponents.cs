namespace Cloudlift.Game.Match3;

// What the player did, each on an entity with the touched cell. They live for one frame.

public struct ClickComponent;
public struct DoubleClickComponent;
public record struct SwipeComponent(Cell Direction);
/// A swipe while the board takes no moves: only the gloves booster listens.
public record struct SwipeGlovesComponent(Cell Direction);

/// Exists exactly while the player may make a move.
public struct InputAllowComponent;
