using static Cloudlift.Game.Match3.ItemTraits;

namespace Cloudlift.Game.Match3;

public struct CupidItemComponent;

/// Only bombs and boosters hurt it.
static class CupidSheet
{
    public static readonly ItemKind Kind = new ItemKind<CupidItemComponent>(VisualTags.Cupid)
    {
        Group = Obstacle,
        StackLevel = FieldHierarchy.SimpleItem,
        Layers = DocumentLayer.ToLose,
        Traits = [Collectable, StopsCarpet],
        Icon = "Cupid",
        Statistic = 22,
        Look = new("Cupid", layers: 3) { Crumbs = "crumb_stone petal" },
        Sound = M3SoundEvent.CollectCupid,
    };
}
