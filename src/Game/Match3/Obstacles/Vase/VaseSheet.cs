/*
 * Describes the vase as data, with the component by which the drop, spawn mark and collecting
 * systems find it. Its Load sets up the collectors rather than the vases.
 */
using Cloudlift.Engine.Entities;
using static Cloudlift.Game.Match3.ItemTraits;

namespace Cloudlift.Game.Match3;

/// The vase that falls until it leaves the board at a collector.
public struct DonutItemComponent;

static class VaseSheet
{
    /// <summary>
    /// Supply adds the layers of standing wheels to the vases: 2 from the first call and 3 from the
    /// second give 5.
    /// </summary>
    public static readonly ItemKind Kind = new ItemKind<DonutItemComponent>(VisualTags.Vase)
    {
        Group = Complex,
        StackLevel = FieldHierarchy.FieldItem,
        Traits = [Movable, Swipeable, FliesToGoal],
        Icon = "Donut",
        PlaneTarget = [ComponentType.Of<PathItemsPlaneTargetComponent>(), ComponentType.Of<GeneratorTargetComponent>()],
        Statistic = 14,
        DropsByLimit = true,
        Supply = (level, vase) => LevelSupply.StandingOrLimited(level, vase) + LevelSupply.LayersStanding(level, VisualTags.Wheel),
        Load = VaseCollectorLoadController.ConvertCollectorItems,
        Look = new("Donut") { Crumbs = "crumb_clay" },
        Sound = M3SoundEvent.CollectVase,
    };
}
