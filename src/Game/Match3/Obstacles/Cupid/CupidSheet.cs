/*
 * Describes the cupid as a layered obstacle with three layers to draw and one hit effect.
 */
using static Cloudlift.Game.Match3.ItemTraits;

namespace Cloudlift.Game.Match3;

public struct CupidItemComponent;

/// Only bombs and boosters hurt it.
static class CupidSheet
{
    /// <summary>
    /// Traits names neither HurtByMatches nor HurtByRainbow, which the flower bed has; adding one
    /// here would change what hurts it.
    /// </summary>
    public static readonly ItemKind Kind = new LayeredObstacle<CupidItemComponent>(VisualTags.Cupid)
    {
        StackLevel = FieldHierarchy.SimpleItem,
        Traits = [Collectable, StopsCarpet],
        Icon = "Cupid",
        Statistic = 22,
        Look = new("Cupid", layers: 3) { Crumbs = "crumb_stone petal" },
        Hits = [EffectLook.Hit(M3Setting.BoxExplosionAnimationSpeed, "#fff0e0", SparkLook.Dust, 4)],
        Sound = M3SoundEvent.CollectCupid,
    };
}
