using static Cloudlift.Game.Match3.ItemTraits;

namespace Cloudlift.Game.Match3;

public struct BoxItemComponent;

/// Stands in the way until its layers are gone, each to a match or a colour bomb's target beside it.
static class BoxSheet
{
    public static readonly ItemKind Kind = new LayeredObstacle<BoxItemComponent>(VisualTags.Box)
    {
        StackLevel = FieldHierarchy.Box,
        Traits = [Collectable, StopsCarpet, HurtByMatches, HurtByRainbow],
        Icon = "Box",
        Look = new("Box", layers: 5) { Crumbs = "crumb_wood" },
        Hits =
        [
            EffectLook.Hit(M3Setting.BoxExplosionAnimationSpeed, "#ffdca0", SparkLook.Dust, 4),
            // With iron bands.
            EffectLook.Hit(M3Setting.BoxMetalExplodeAnimationSpeed, "#fff0d0", SparkLook.Embers, 7),
        ],
        HitVariant = layersLeft => layersLeft >= 3 ? 1 : 0,
        Sound = M3SoundEvent.CollectBox,
    };
}
