using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// One of the four cells of a wheel.
public record struct WheelPartComponent(Entity RootEntity);
/// Vases left, with the one on top.
public record struct WheelLifeComponent(int Value);
/// Places that vases prefer to be thrown to.
public struct WheelDropZoneComponent;

/// The vase on top is free and must be thrown.
public struct WheelNeedDropComponent;
/// On the wheel: no target was free yet. On a part: locked after a hit.
public struct WheelAwaitComponent;
public record struct WheelDropStartComponent(Cell SpawnTarget);
/// Seconds until the parts can be hit again.
public record struct WheelRestoreComponent(float Delay);
public struct WheelCollectedComponent;

/// A flying vase.
public struct VaseBolideComponent;
/// What the vase will replace.
public struct VaseDropRootComponent;
/// On the vase: about to land. On its target: the old item goes.
public struct VaseDropArrivedComponent;
/// On the vase: landed. On its target: may be replaced.
public struct VaseDropReadyComponent;
