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
/// Seconds until the parts can be hit again.
public record struct WheelRestoreComponent(float Delay);
public struct WheelCollectedComponent;
