namespace Cloudlift.Game.Match3;

/// Not to be answered by the lyre's goal step.
public struct LyreIgnoreHandlerComponent;
/// Switched off, its goal is reached.
public struct LyreCompleteComponent;
