namespace Cloudlift.Game.Match3;

/// On the one entity that tells the board's phase, next to one of the tags below.
public struct LifeTimeComponent;

/// The level is being built.
public struct LtInitComponent;
/// The board is built and shown; play has not begun.
public struct LtVisualStartComponent;
/// The level is played.
public struct LtMainLoopComponent;
/// A window covers the board.
public struct LtPauseComponent;
/// The board is being torn down.
public struct LtEndComponent;

// ---- Init flags: each stands on an entity of its own once that step of building is done.
// Play begins when all flags that were registered with Board.InitFlags exist.

public struct FieldInited;
/// Like FieldInited, but stays when play begins.
public struct FieldInitedPermanent;
public struct PresetItemsInited;
public struct PresetGiftBoxesInited;
public struct TeleportLinkToFieldPlacesInited;
public struct PresetInitFinished;
public struct BushInitFinished;
public struct WheelInitFinished;
public struct TrayInitFinished;
public struct WallsInitFinished;
/// Joins PresetInitFinished on its entity: the stacks of the level's cells are made.
public struct ItemHierarchyInitedComponent;
public struct ReshuffleInitedComponent;
