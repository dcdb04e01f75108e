namespace Cloudlift.Game.Match3;

public enum FieldEffectType { None, Carpet, Sand }

/// On a place: it has carpet, for the rest of the level. On an item, a bolide or an explosion: it brings carpet along.
/// On a goal: it counts the places without carpet.
public struct CarpetComponent;
/// An obstacle that carpet does not get under.
public struct CarpetBlockerComponent;

/// On a place: seconds until its new carpet shows. On an item: so long the carpet that it brings will wait.
public record struct CarpetSpawnDelayComponent(float Value);

/// The carpet steps have looked at this swap.
public struct SwipeProcessedComponent;
/// The carpet steps have looked at this item of a figure.
public struct FigureEffectProcessed;
