using System.Numerics;

namespace Cloudlift.Game.Match3;

// Rainbow is the colour bomb.

/// A target of the colour bomb with this id.
public record struct RainbowMarkComponent(int Id, bool HasCarpet);
/// On the colour bomb and its partner in a combo.
public struct RainbowMarkBombComponent;

/// The start of one beam. The target kind is None in a combo.
public record struct RainbowAnimationStartComponent(Vector3 Position, bool IsCombo, VisualTags TargetTag, int Id);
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
/// Marked by a colour bomb that went off on its own.
public struct RainbowCollectedByExplosion;
/// Marked by a colour bomb with another bomb.
public struct RainbowCollectedByMixedRainbowCombo;
/// Marked by two colour bombs.
public struct RainbowCollectedByPureRainbowCombo;

// What a target turns into; the beam shows it.

public struct BombAnimComponent;
public struct PlaneAnimComponent;
public struct HRocketAnimComponent;
public struct VRocketAnimComponent;
