namespace Cloudlift.Game.Match3;

/// A lock that is asked for, see FieldBlockSystem.
public readonly record struct FieldBlockInfo(float Delay, bool CollectedByRocket = false, bool IsVertical = false)
{
    /// Stays until whoever asked for it removes FieldBlockComponent from the place.
    public static readonly FieldBlockInfo Endless = new(float.PositiveInfinity);

    public bool IsEndless => float.IsPositiveInfinity(Delay);
}

/// The place is locked while something crosses it. Only the owner of an endless lock may end it.
public record struct FieldBlockComponent(float Delay, bool IsFirstIteration)
{
    public readonly bool IsEndless => float.IsPositiveInfinity(Delay);
}
