/*
 * Describes two item kinds that belong together, the fresco and the blocker that covers it. Each
 * has its own loader, which puts the id from the level into the kind's component. FrescoGoalSystem
 * compares these ids to tell when a fresco is free.
 */
using Cloudlift.Engine.Entities;
using static Cloudlift.Game.Match3.ItemTraits;

namespace Cloudlift.Game.Match3;

/// <summary>
/// Blockers whose FrescoBlockerId equals this Id hold the fresco in the ground.
/// </summary>
public record struct FrescoItemComponent(int Id);
/// The blocker over the fresco with this id.
public record struct FrescoBlockerItemComponent(int FrescoBlockerId);

/// A picture in the ground, taken once nothing covers it, and what covers it.
static class FrescoSheet
{
    /// <summary>
    /// The fresco's layer number is its variant, from which FrescoViewStrategy picks picture and
    /// size; the blocker's is the layers it has to lose. Supply counts root pieces only, as the
    /// loader makes items of no others: two frescos of eight pieces each count as 2.
    /// </summary>
    public static readonly ItemKind
        Kind = new ItemKind<FrescoItemComponent>(VisualTags.Fresco)
        {
            Group = ComponentType.Of<FrescoItemComponent>(),
            Layers = DocumentLayer.Variant,
            Traits = [ComponentType.Of<FieldLowLevelItemComponent>(), Collectable],
            Icon = "dig_aim",
            PlaneTarget = [ComponentType.Of<ConditionalPlaneTargetComponent>()],
            Statistic = 18,
            Supply = (level, _) => level.Fresco.Count(piece => piece.IsRoot),
            Load = FrescoLoadController.ConvertFrescoItems,
            Look = new("") { Crumbs = "crumb_sand", Order = BoardOrder.Fresco, Strategy = () => new FrescoViewStrategy() },
            Sound = M3SoundEvent.CollectPearl,
        },
        Blocker = new ItemKind<FrescoBlockerItemComponent>(VisualTags.FrescoBlocker)
        {
            Group = ComponentType.Of<FrescoBlockerItemComponent>(),
            Layers = DocumentLayer.ToLose,
            Traits = [ComponentType.Of<FieldMidLevelItemComponent>(), Collectable, ComponentType.Of<MidLevelDirectSimple>()],
            Icon = "dig_0",
            PlaneTarget = [ComponentType.Of<ConditionalPlaneTargetComponent>()],
            Supply = LevelSupply.None,
            Load = FrescoBlockersLoadController.ConvertFrescoBlockerItems,
            Look = new("FrescoBlocker", layers: 3) { Crumbs = "crumb_earth crumb_stone", Order = BoardOrder.Earth },
            Hits = [EffectLook.Hit(M3Setting.BoxExplosionAnimationSpeed, "#ffe0b8", SparkLook.Dust, 4)],
            Sound = M3SoundEvent.CollectSand,
        };
}
