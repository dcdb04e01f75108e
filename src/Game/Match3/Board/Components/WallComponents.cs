namespace Cloudlift.Game.Match3;

/// A wall on the grid lines between cells. A vertical one stands at the left edge of its start cell, a horizontal one at the lower edge.
public record struct WallComponent(bool IsVertical, Cell StartPosition, Cell EndPosition);
public struct WallVerticalComponent;
public struct WallHorizontalComponent;
/// The walls around this matched item have been hurt.
public struct WallMatchProcessedComponent;
