namespace Cloudlift.Game.Match3;

// Which neighbours hurt.

/// Matches and the cells that leave a reward.
public struct MatchingAreaReact;
/// Items collected by a colour bomb.
public struct RainbowTargetAreaReact;
/// Colours and bombs collected by anything but a match.
public struct SimpleAreaReact;
/// Matches of a colour that the tray still holds.
public record struct DoubleMatchingColourAreaReact(int Tag);
/// Colour-bomb targets of a colour that the tray still holds.
public struct RainbowColourTargetAreaReact;

// Counted once.

/// On a source: its neighbours have been hurt. On a target: hurt, and waiting to be collected.
public struct AreaCheckProcessedComponent;
public struct ColourAreaCheckProcessedComponent;
public struct RainbowColourAreaCheckProcessedComponent;
/// Spared for these seconds after the hit has been taken.
public record struct AreaDamageDoneComponent(float Delay);

/// The obstacle has lost its last layer and waits to be removed.
public struct ObstacleCollectedComponent;
