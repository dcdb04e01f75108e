namespace Cloudlift.Game.Match3;

/// A move waits for its foam check.
public struct FoamMoveComponent;
/// Another move came before the first was checked.
public struct FoamSecondMoveComponent;
/// Foam grows in this update.
public struct FoamMarkNeedGrowthComponent;
/// It grows into this item or place.
public struct FoamGrowthMarkComponent;
/// A collected item that has already hurt the foam around it.
public struct FoamProcessedComponent;
