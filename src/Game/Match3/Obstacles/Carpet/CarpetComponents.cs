namespace Cloudlift.Game.Match3;

public enum FieldEffectType { None, Carpet, Sand }

/// On a place: it has carpet. On an item, a bolide or an explosion: it brings carpet along. On a goal: it counts carpet.
public struct CarpetComponent;
/// An obstacle that carpet does not get under.
public struct CarpetBlockerComponent;

/// Asks for carpet on its cell.
public struct CarpetSpawnerComponent;
/// Seen once; laid in the next update.
public struct CarpetReadyComponent;
/// Seconds until the new carpet of a place shows.
public record struct CarpetSpawnDelayComponent(float Value);

/// The carpet steps have looked at this swap.
public struct SwipeProcessedComponent;
/// The figure under which the item got carpet last.
public record struct ProcessedIndex(int Index);
/// The carpet steps have looked at this item of a figure.
public struct FigureEffectProcessed;
