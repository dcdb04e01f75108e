namespace Cloudlift.Game.Match3;

/// The blocker covers a fresco: while any does, the fresco cannot be taken.
public struct FrescoBlockerUsedComponent;
