using Cloudlift.Game.Match3.Levels;
using static Cloudlift.Game.Match3.ItemTraits;

namespace Cloudlift.Game.Match3;

/// The layered obstacle that falls and can be swapped.
public struct CookieItemComponent;

static class StoneSheet
{
    public static readonly ItemKind Kind = new ItemKind<CookieItemComponent>(VisualTags.Stone)
    {
        Group = Obstacle,
        StackLevel = FieldHierarchy.Cookie,
        Layers = DocumentLayer.ToLose,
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
