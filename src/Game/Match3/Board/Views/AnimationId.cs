using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Names an effect: the kind that is hit or explodes, and which variant of it.
public readonly record struct AnimationId(ComponentType AnimationType, int Layer)
{
    public override string ToString() => $"AnimationId ({AnimationType.Name}:{Layer})";
}
