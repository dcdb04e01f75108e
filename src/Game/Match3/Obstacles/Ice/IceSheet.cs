/*
 * Describes ice as a cover in the Effect group. That group lets GiftBoxSheet.Holds accept it as a
 * gift if it can stand in a level, and makes GiftBoxDropSystem throw it in the second round, after
 * the bombs.
 */
using static Cloudlift.Game.Match3.ItemTraits;

namespace Cloudlift.Game.Match3;

/// Falls and matches with the item that is frozen in it.
public struct IceEffectComponent;

static class IceSheet
{
    /// <summary>
    /// Matching and Movable set it apart from sand, which has neither. Speeds swaps three general
    /// animation settings for ice's own.
    /// </summary>
    public static readonly ItemKind Kind = new ItemKind<IceEffectComponent>(VisualTags.Ice)
    {
        Group = Effect,
        StackLevel = FieldHierarchy.Ice,
        Layers = DocumentLayer.ToLose,
        Traits = [Matching, Collectable, Movable],
        Finish = StopsCarpetWithSeveralLayers,
        Icon = "ice2",
        Statistic = 21,
        Look = new("Ice", layers: 3)
        {
            Crumbs = "crumb_ice", Flash = "#d8f4ff", IsCover = true,
            Speeds =
            {
                [M3Setting.MoveEndAnimationSpeed] = M3Setting.IceMoveEndAnimationSpeed,
                [M3Setting.ReduceLayerAnimationSpeed] = M3Setting.IceReduceLayerAnimationSpeed,
                [M3Setting.HintAnimationSpeed] = M3Setting.IceHintAnimationSpeed,
            },
        },
        Hits = [EffectLook.Hit(M3Setting.IceExplosionAnimationSpeed, "#b8ecff", SparkLook.Frost, 7)],
        Sound = M3SoundEvent.CollectIce,
    };
}
