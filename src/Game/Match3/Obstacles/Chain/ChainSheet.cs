/*
 * Describes the rope that lies over an item as a cover with layers to lose: its traits, its look,
 * and the effects and sound of a hit.
 */
using static Cloudlift.Game.Match3.ItemTraits;

namespace Cloudlift.Game.Match3;

/// Holds an item in place; the item still matches.
public struct ChainEffectComponent;

static class ChainSheet
{
    /// <summary>
    /// HitVariant caps the layers left at 1 to match the two entries of Hits: none left gives 0,
    /// one or two left give 1. What stops carpet is set through Finish and not in Traits, since it
    /// depends on the layers; EffectCollectSystem lifts it at the last one.
    /// </summary>
    public static readonly ItemKind Kind = new ItemKind<ChainEffectComponent>(VisualTags.Rope)
    {
        Group = Effect,
        StackLevel = FieldHierarchy.Chain,
        Layers = DocumentLayer.ToLose,
        Traits = [Collectable, Matching],
        Finish = StopsCarpetWithSeveralLayers,
        Look = new("Rope", layers: 3)
        {
            Crumbs = "crumb_wood crumb_sand", IsCover = true,
            Speeds =
            {
                [M3Setting.MoveEndAnimationSpeed] = M3Setting.RopeMoveEndAnimationSpeed,
                [M3Setting.ReduceLayerAnimationSpeed] = M3Setting.RopeReduceLayerAnimationSpeed,
                [M3Setting.HintAnimationSpeed] = M3Setting.RopeHintAnimationSpeed,
            },
        },
        Hits =
        [
            EffectLook.Hit(M3Setting.RopeExplosionAnimationSpeed, "#e6ecff", SparkLook.Embers, 6),
            EffectLook.Hit(M3Setting.Rope2ExplosionAnimationSpeed, "#e6ecff", SparkLook.Embers, 8),
        ],
        HitVariant = layersLeft => Math.Min(layersLeft, 1),
        Sound = M3SoundEvent.CollectRope,
    };
}
