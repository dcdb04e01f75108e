namespace Cloudlift.Game.Match3;

// Kinds of flying plane.

public struct PlaneBolideComponent;
/// Carries an area bomb.
public struct PlaneBombBolideComponent;
/// Carries a rocket.
public struct PlaneRocketBolideComponent;

/// Every flying plane, with the cell it left.
public record struct FlyPlaneComponent(Cell StartPosition);
/// Frames since the launch; no target is taken while this is here.
public record struct PlaneDelayComponent(int Value);
/// Where it flies to, see PlaneFlight; a plane without one asks the searches in every frame.
public record struct PlaneTargetComponent(Cell Target);
/// Arrived: drops its bomb in the next update.
public struct PlaneReactComponent;

/// Asks for a mark on the plane's target cell.
public struct PlaneMarkTargetComponent;
/// A bomb that a plane has dropped.
public struct PlanePlacedComponent;

/// The player brought the plane booster: every plane starts a second one.
public struct PlaneBoosterComponent;
public struct PlaneBoostProcessedComponent;

// How planes choose among kinds of goal. Items that the factory made whole carry them, and so do goals.

public struct FieldEffectPlaneTargetComponent;
public struct LayersItemsPlaneTargetComponent;
public struct PathItemsPlaneTargetComponent;
public struct GeneratorTargetComponent;
public struct SingleDamagePlaneTargetComponent;
public struct MultiplyDamagePlaneTargetComponent;
public struct ConditionalPlaneTargetComponent;
public struct SimplePlaneTargetComponent;
