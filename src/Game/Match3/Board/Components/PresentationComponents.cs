namespace Cloudlift.Game.Match3;

/// The effect of this hit or explosion has been asked for.
public struct ItemAnimated;
/// The target of a running colour-bomb beam.
public struct ItemRainbowAnimated;
/// No further beam may pick the item.
public struct AnimationBlockerComponent;

/// Tapped: the picture goes as soon as the item is queued for collection.
public struct M3VisualDoubleClick;
/// A bomb that was swapped: the picture goes shortly before it is collected.
public struct M3VisualDoubleClickSwipe;
