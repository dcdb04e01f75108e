/*
 * Describes the gift box as a layered obstacle, so LayeredObstacle sets its group and layer
 * handling and makes its systems. Load leads to GiftBoxLoadController, which asks Holds about each
 * gift before it creates a drop for it.
 */
using static Cloudlift.Game.Match3.ItemTraits;

namespace Cloudlift.Game.Match3;

public struct GiftBoxComponent;

/// Throws what is in it onto the cells around when it opens.
static class GiftBoxSheet
{
    /// <summary>
    /// Supply adds the level's gift boxes to the standing ones, as they are listed apart.
    /// HitVariant gives 0 while three or more layers are left and 1 from two down.
    /// </summary>
    public static readonly ItemKind Kind = new LayeredObstacle<GiftBoxComponent>(VisualTags.GiftBox)
    {
        StackLevel = FieldHierarchy.Box,
        Traits = [Collectable, StopsCarpet, HurtByMatches, HurtByRainbow],
        Icon = "GiftBox",
        Supply = (level, box) => LevelSupply.Standing(level, box) + level.GiftBoxes.Count,
        Load = GiftBoxLoadController.ConvertGiftBoxItems,
        Look = new("GiftBox", layers: 3) { Crumbs = "confetti_1 confetti_2 confetti_3 confetti_4", Explosion = EffectLook.Push(3, 0.7f) },
        Hits =
        [
            EffectLook.Hit(M3Setting.GiftBoxExplosionAnimationSpeed, "#ffc0dc", SparkLook.Embers, 6),
            EffectLook.Hit(M3Setting.WallExplosionAnimationSpeed, "#ffc0dc", SparkLook.Confetti, 8),
        ],
        HitVariant = layersLeft => layersLeft <= 2 ? 1 : 0,
        Sound = M3SoundEvent.OpenGiftBox,
    };

    /// Bombs, and covers for what stands on the board.
    public static bool Holds(ItemKind gift) => gift.CanStandInLevel && (gift.Traits.Contains(Explodes) || gift.Group == Effect);
}
