/*
 * Describes the bush as an item kind: a large obstacle, hit through its parts, with its look,
 * sound and level data. BushInitSystem and BushCollectSystem work on the component declared here,
 * and BushViewStrategy draws the flowers.
 */
using static Cloudlift.Game.Match3.ItemTraits;

namespace Cloudlift.Game.Match3;

public struct BushItemComponent;

/// Gives a flower for each layer. Its feet take the hits.
static class BushSheet
{
    /// <summary>
    /// MostLayers follows the number of flower pivots in the view, nine at present, so adding a
    /// pivot also raises the layer limit. Each view needs a strategy of its own, since the strategy
    /// holds that bush's flowers.
    /// </summary>
    public static readonly ItemKind Kind = new ItemKind<BushItemComponent>(VisualTags.Bush)
    {
        Group = Obstacle,
        StackLevel = FieldHierarchy.Ice,
        Layers = DocumentLayer.ToLose,
        MostLayers = BushViewStrategy.MostFlowers,
        Traits = HitThroughParts,
        IsLarge = true,
        Icon = "bush_flower",
        Statistic = 15,
        Supply = LevelSupply.LayersStanding,
        Look = new("bush_leaves")
        {
            Crumbs = "leaf petal", Explosion = EffectLook.Push(3, 0.7f), Centre = new(0.5f), Strategy = () => new BushViewStrategy(),
            Speeds =
            {
                [M3Setting.CollectAnimationSpeed] = M3Setting.BushCollectAnimationSpeed,
                [M3Setting.MoveEndAnimationSpeed] = M3Setting.BushMoveEndAnimationSpeed,
            },
        },
        Sound = M3SoundEvent.CollectBush,
    };
}
