/*
 * Describes sand as an Effect cover without the Matching and Movable traits that ice has.
 * GiftBoxDropSystem counts it as a cover by that group, so it is not thrown onto empty places.
 */
using static Cloudlift.Game.Match3.ItemTraits;

namespace Cloudlift.Game.Match3;

/// Buries an item, which neither falls nor matches.
public struct SandEffectComponent;

static class SandSheet
{
    public static readonly ItemKind Kind = new ItemKind<SandEffectComponent>(VisualTags.Sand)
    {
        Group = Effect,
        StackLevel = FieldHierarchy.Sand,
        Layers = DocumentLayer.ToLose,
        Traits = [Collectable, StopsCarpet, HurtByMatches, HurtByRainbow, HurtByExplosions],
        Look = new("Sand", layers: 3) { Crumbs = "crumb_sand", IsCover = true },
        Hits = [EffectLook.Hit(M3Setting.SandExplosionAnimationSpeed, "#ffe6a8", SparkLook.Dust, 5)],
        Sound = M3SoundEvent.CollectSand,
    };
}
