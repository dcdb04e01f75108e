/*
 * Describes the stone as data: an empty component to find it by, and one ItemKind with its traits,
 * look, hit effect, sound and supply. The drop and spawn mark systems are closed over the same
 * component, which ties them to this kind.
 */
using static Cloudlift.Game.Match3.ItemTraits;

namespace Cloudlift.Game.Match3;

/// The layered obstacle that falls and can be swapped.
public struct CookieItemComponent;

static class StoneSheet
{
    public static readonly ItemKind Kind = new LayeredObstacle<CookieItemComponent>(VisualTags.Stone)
    {
        StackLevel = FieldHierarchy.Cookie,
        Traits = [Movable, Collectable, Swipeable, StopsCarpet, HurtByMatches, HurtByRainbow],
        Icon = "Cookie",
        Statistic = 13,
        DropsByLimit = true,
        Supply = LevelSupply.StandingOrLimited,
        Look = new("Cookie", layers: 4) { Crumbs = "crumb_stone" },
        Hits = [EffectLook.Hit(M3Setting.BlockExplosionAnimationSpeed, "#ffe0b8", SparkLook.Dust, 4)],
        Sound = M3SoundEvent.CollectCookie,
    };
}
