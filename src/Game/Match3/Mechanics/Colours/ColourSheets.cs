/*
 * Lists the item kinds of the colour group. The six plain colours come from one helper and differ
 * only in what is passed to it, while the flower chip is written out because its supply follows
 * the flower beds: without end while any stand, otherwise counted like the rest.
 */
using Cloudlift.Engine.Entities;
using static Cloudlift.Game.Match3.ItemTraits;

namespace Cloudlift.Game.Match3;

static class ColourSheets
{
    public static readonly ItemKind[] Kinds =
    [
        Colour<RedItemComponent>(VisualTags.RedItem, 2, "red", "#ff8a9a", M3SoundEvent.CollectRed),
        Colour<GreenItemComponent>(VisualTags.GreenItem, 3, "green", "#9df0a8", M3SoundEvent.CollectGreen),
        Colour<BlueItemComponent>(VisualTags.BlueItem, 4, "blue", "#8ecbff", M3SoundEvent.CollectBlue),
        Colour<YellowItemComponent>(VisualTags.YellowItem, 5, "yellow", "#ffe58a", M3SoundEvent.CollectYellow),
        Colour<VioletItemComponent>(VisualTags.VioletItem, 6, "violet", "#d0a8ff", M3SoundEvent.CollectViolet),
        Colour<CyanItemComponent>(VisualTags.CyanItem, 7, "cyan", "#a8fff6", M3SoundEvent.CollectCyan),

        new ItemKind<FlowerChipItemComponent>(VisualTags.FlowerChip)
        {
            Group = ItemTraits.Colour,
            StackLevel = FieldHierarchy.SimpleItem,
            Traits = Traits,
            Icon = "FlowerChip",
            Statistic = 23,
            // The beds send them.
            Supply = (level, flower) =>
                LevelSupply.Standing(level, VisualTags.FlowerBed) > 0 ? LevelSupply.NoEnd : LevelSupply.StandingOrDropped(level, flower),
            Look = new("FlowerChip") { Crumbs = "petal leaf", Flash = "#ffc2d8" },
        },
    ];

    /// <summary>
    /// A property, not a field: static fields are set in the order they are written, so a field
    /// down here would still be null while Kinds is being built.
    /// </summary>
    static ComponentType[] Traits => [Movable, Collectable, Swipeable, Matching, FliesToGoal];

    /// <summary>
    /// The name is part of the picture names: "red" gives chip_red, crumb_red and shard_red, so a
    /// new colour needs pictures named that way. The group is written as ItemTraits.Colour because
    /// Colour alone means this method.
    /// </summary>
    static ItemKind Colour<TComponent>(VisualTags tag, int statistic, string name, string flash, M3SoundEvent sound) => new ItemKind<TComponent>(tag)
    {
        Group = ItemTraits.Colour,
        StackLevel = FieldHierarchy.SimpleItem,
        Traits = Traits,
        Icon = $"chip_{name}",
        PlaneTarget = [ComponentType.Of<SimplePlaneTargetComponent>()],
        Statistic = statistic,
        Supply = LevelSupply.StandingOrDropped,
        Look = new($"chip_{name}") { Template = ItemLook.ColourTemplate, Crumbs = $"crumb_{name} shard_{name}", Flash = flash, StartSize = 14 },
        Sound = sound,
    };
}
