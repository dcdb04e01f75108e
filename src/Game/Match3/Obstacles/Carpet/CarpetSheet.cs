/*
 * Describes carpet to the game as an item kind: how a level supplies and loads it, and how it
 * looks.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Lies on places. Its component is among the others, since more than carpet carries it.
static class CarpetSheet
{
    /// <summary>
    /// Supply has no end as soon as one field effect of the level is carpet, and is 0 otherwise.
    /// Load marks places and creates no items.
    /// </summary>
    public static readonly ItemKind Kind = new ItemKind<CarpetComponent>(VisualTags.Carpet)
    {
        Icon = "Carpet",
        PlaneTarget = [ComponentType.Of<ConditionalPlaneTargetComponent>()],
        Statistic = 12,
        Supply = (level, carpet) => level.LevelFieldEffects.Exists(effect => effect.ItemType == carpet) ? LevelSupply.NoEnd : 0,
        Load = CarpetHelper.Load,
        Look = new("Carpet")
        {
            Crumbs = "crumb_violet", Order = BoardOrder.Carpet, Strategy = () => new CarpetViewStrategy(),
            Speeds =
            {
                [M3Setting.IdleAnimationSpeed] = M3Setting.CarpetIdleAnimationSpeed,
                [M3Setting.SpawnAnimationSpeed] = M3Setting.CarpetSpawnAnimationSpeed,
            },
        },
    };
}
