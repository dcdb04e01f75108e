namespace Cloudlift.Game.Match3;

/// Switched off, its goal is reached.
public struct LyreCompleteComponent;
