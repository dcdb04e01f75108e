namespace Cloudlift.Game.Match3;

/// A lock that is asked for.
public readonly record struct FieldBlockInfo(float Delay, bool CollectedByRocket = false, bool IsVertical = false);

/// The place is locked while something crosses it.
public record struct FieldBlockComponent(float Delay, bool IsFirstIteration);
