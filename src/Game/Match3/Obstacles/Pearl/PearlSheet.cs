/*
 * Describes the pearl, whose entities carry CherryItemComponent though its tag is
 * VisualTags.Pearl. It has no HurtBy traits and sets no Hits; CollectsItself stands in their
 * place.
 */
using static Cloudlift.Game.Match3.ItemTraits;

namespace Cloudlift.Game.Match3;

/// Collected by itself once it lies free.
public struct CherryItemComponent;

static class PearlSheet
{
    public static readonly ItemKind Kind = new ItemKind<CherryItemComponent>(VisualTags.Pearl)
    {
        Group = Complex,
        StackLevel = FieldHierarchy.FieldItem,
        Layers = DocumentLayer.Variant,
        Traits = [Collectable, CollectsItself, FliesToGoal],
        Icon = "Cherry",
        Statistic = 20,
        Look = new("Cherry") { Crumbs = "bubble star", Flash = "#ffffff" },
        Sound = M3SoundEvent.CollectPearl,
    };
}
