using System.Numerics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

// Rainbow is the colour bomb.

/// A target of the colour bomb with this id.
public record struct RainbowMarkComponent(int Id, bool HasCarpet);
/// On the colour bomb and its partner in a combo.
public struct RainbowMarkBombComponent;

/// The start of one beam, on an entity of its own. The target kind is None until a combo's colour bomb has chosen one.
public record struct RainbowAnimationStartComponent(Vector3 Position, bool IsCombo, VisualTags TargetTag, int Id)
{
    /// The cells of the bomb, locked while the beam lasts: both of a combo.
    public (Cell First, Cell Second)? Held { get; init; }
    /// The other bomb of a combo.
    public Entity Partner { get; init; }
    /// The combo's colour bomb has not gone off yet.
    public readonly bool IsWaiting => IsCombo && TargetTag == VisualTags.None;
}
/// How long the beam takes.
public record struct RainbowDelayComponent(float AnimationDelay);
/// The bomb goes when its beam is over, not when it was asked to.
public struct RainbowNeedUpdateComponent;
/// Time and place lock have been worked out.
public struct RainbowBlockProcessedComponent;
/// Seconds until a combo's beam reaches this item.
public record struct RainbowBlockDelay(float Value);

public struct IsCollectedByRainbow;
public struct IsCollectedByRainbowCombo;

// What a target turns into; the beam shows it.

public struct BombAnimComponent;
public struct PlaneAnimComponent;
public struct HRocketAnimComponent;
public struct VRocketAnimComponent;
