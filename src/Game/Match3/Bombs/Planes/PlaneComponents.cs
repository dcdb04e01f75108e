using System.Numerics;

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
/// The number of the plane's trail.
public record struct BolideIndexComponent(int Value);
/// Arrived: drops its bomb in the next update.
public struct PlaneReactComponent;

/// The flight: a spiral from the start to the target. Angles in degrees, but CurrentAngle in radians.
public record struct PlaneTargetComponent(Vector3 Target)
{
    public bool Inited { get; set; }
    public bool Reached { get; set; }
    public float StartAngle { get; set; }
    public float CurrentAngle { get; set; }
    public Vector3 StartPosition { get; set; }
    public float Multiplier { get; set; } = 0.1f;
    public float ScaleFactor { get; set; } = 1;
    public float RotationAngle { get; set; }
}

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
