/*
 * Describes the tray as data and ties its parts together: the loader that sets its colours, the
 * view strategy that shows them, and the component by which the tray systems find it.
 */
using Cloudlift.Engine.Entities;
using static Cloudlift.Game.Match3.ItemTraits;

namespace Cloudlift.Game.Match3;

public struct TrayCoreComponent;

/// Gives its berries to matches of their colours.
static class TraySheet
{
    /// <summary>
    /// Supply counts repeated berries of one tray once: red, red, blue gives 2, matching the two
    /// bits that the loader sets.
    /// </summary>
    public static readonly ItemKind Kind = new ItemKind<TrayCoreComponent>(VisualTags.Tray)
    {
        Group = Obstacle,
        StackLevel = FieldHierarchy.SimpleItem,
        Layers = DocumentLayer.Shown,
        Traits = HitThroughParts,
        IsLarge = true,
        Icon = "berry_icon_level",
        PlaneTarget = [ComponentType.Of<GeneratorTargetComponent>()],
        Statistic = 24,
        Supply = (level, _) => level.TrayItems.Sum(tray => tray.TrayParts.Distinct().Count()),
        Load = TrayItemsLoadController.ConvertTrayItems,
        Look = new("tray") { Crumbs = "crumb_wood", Explosion = EffectLook.Push(3, 0.7f), Centre = new(0.5f), Strategy = () => new TrayViewStrategy() },
    };
}
