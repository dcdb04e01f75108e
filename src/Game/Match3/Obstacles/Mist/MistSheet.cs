/*
 * Describes mist, which has no HurtBy traits: its hits come through MistAreaCheckSystem and
 * MistBeamSystem. As a TopEffect without Explodes it is refused by GiftBoxSheet.Holds, while
 * TopEffectSystem blocks what it covers.
 */
using static Cloudlift.Game.Match3.ItemTraits;

namespace Cloudlift.Game.Match3;

/// Hides a whole cell, and keeps it out of play.
public struct MistTopEffectComponent;

static class MistSheet
{
    public static readonly ItemKind Kind = new ItemKind<MistTopEffectComponent>(VisualTags.Mist)
    {
        Group = TopEffect,
        Layers = DocumentLayer.ToLose,
        Traits = [Collectable, StopsCarpet],
        Icon = "mist_goal",
        Statistic = 16,
        Supply = LevelSupply.EndlessOnceStanding,
        Look = new("Mist", layers: 3) { Crumbs = "puff", Flash = "#ffffff", Order = BoardOrder.Mist },
        Hits = [EffectLook.Hit(M3Setting.MistExplosionAnimationSpeed, "#ffffff", SparkLook.Dust, 5)],
        Sound = M3SoundEvent.CollectMist,
    };
}
