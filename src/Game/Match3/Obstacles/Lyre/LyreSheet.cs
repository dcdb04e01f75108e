/*
 * Describes the lyre as a plain ItemKind, not a LayeredObstacle, so no layer systems come with it.
 * It survives hits because LyreGoalFlySystem strips the collect marks once they are due, until
 * LyreCompleteSystem switches it off.
 */
using static Cloudlift.Game.Match3.ItemTraits;

namespace Cloudlift.Game.Match3;

public struct LyreItemComponent;

/// Stays, and counts each hit for the goal.
static class LyreSheet
{
    public static readonly ItemKind Kind = new ItemKind<LyreItemComponent>(VisualTags.Lyre)
    {
        Group = Obstacle,
        StackLevel = FieldHierarchy.SimpleItem,
        Traits = [Collectable, HurtByMatches, HurtByRainbow, StopsCarpet, OutOfCarpet],
        Icon = "Lyre",
        Statistic = 19,
        Supply = LevelSupply.EndlessOnceStanding,
        Look = new("Lyre") { Crumbs = "star_gold" },
        Hits = [EffectLook.Hit(M3Setting.BoxExplosionAnimationSpeed, "#ffe48a", SparkLook.Glitter, 9)],
        Sound = M3SoundEvent.CollectLyre,
    };
}
