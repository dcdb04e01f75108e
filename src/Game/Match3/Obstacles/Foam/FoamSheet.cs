/*
 * Describes foam as an obstacle kind; how it grows and what hurts it is up to FoamGrowthSystem and
 * FoamAreaCheckSystem, which find it by its component.
 */
using Cloudlift.Engine.Entities;
using static Cloudlift.Game.Match3.ItemTraits;

namespace Cloudlift.Game.Match3;

public struct FoamItemComponent;

/// Grows after each move that did not hurt it.
static class FoamSheet
{
    /// <summary>
    /// The supply can't be a count of what the level holds, because FoamGrowthSystem makes new foam
    /// during play.
    /// </summary>
    public static readonly ItemKind Kind = new ItemKind<FoamItemComponent>(VisualTags.Foam)
    {
        Group = Obstacle,
        StackLevel = FieldHierarchy.SimpleItem,
        Traits = [Collectable, TopEffect, StopsCarpet],
        Icon = "Foam",
        PlaneTarget = [ComponentType.Of<FieldEffectPlaneTargetComponent>()],
        Statistic = 17,
        Supply = LevelSupply.EndlessOnceStanding,
        Look = new("Foam") { Crumbs = "bubble", Flash = "#ffffff" },
        // Its own motion shows them.
        Hits = [],
        Sound = M3SoundEvent.CollectMist,
    };
}
