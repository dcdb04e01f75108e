using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Which kinds the running level holds, by class, and which of them are goals.
public sealed class FieldItemTypeHelper
{
    public static readonly IReadOnlyList<ComponentType> ConstColours =
    [
        ComponentType.Of<RedItemComponent>(), ComponentType.Of<BlueItemComponent>(), ComponentType.Of<GreenItemComponent>(),
        ComponentType.Of<CyanItemComponent>(), ComponentType.Of<VioletItemComponent>(), ComponentType.Of<YellowItemComponent>(),
    ];

    /// Where flower beds grow, flowers drop in place of violet.
    public static readonly IReadOnlyList<ComponentType> ConstColoursWithFlower =
        [.. ConstColours.Select(c => c == ComponentType.Of<VioletItemComponent>() ? ComponentType.Of<FlowerChipItemComponent>() : c)];

    static readonly IReadOnlyList<ComponentType> NoTypes = [];

    readonly List<(ComponentType Group, List<ComponentType> Types)> groups = [];

    /// The kinds to collect, in the order of the goals.
    public List<ComponentType> Goals { get; } = [];

    /// False when the group already holds the kind.
    public bool AddTypeToGroup(ComponentType group, ComponentType type)
    {
        foreach (var (known, types) in groups)
            if (known == group)
            {
                if (types.Contains(type))
                    return false;
                types.Add(type);
                return true;
            }
        groups.Add((group, [type]));
        return true;
    }

    /// The kinds of a class, in the order in which the level brought them; empty for an unknown class.
    public IReadOnlyList<ComponentType> GroupItemTypes(ComponentType group)
    {
        foreach (var (known, types) in groups)
            if (known == group)
                return types;
        return NoTypes;
    }

    /// The colours of this level: the kinds of the class SimpleItemComponent.
    public IReadOnlyList<ComponentType> Colours => GroupItemTypes(ComponentType.Of<SimpleItemComponent>());

    /// The colour in which an item matches, null for none.
    public ComponentType? ColourOf(World world, Entity item)
    {
        foreach (var colour in Colours)
            if (world.Has(item, colour))
                return colour;
        return null;
    }

    public ComponentType? GetGroupType(ComponentType type)
    {
        foreach (var (group, types) in groups)
            if (types.Contains(type))
                return group;
        Log.Error("[FieldItemTypeHelper] type has not been added to any group");
        return null;
    }

    /// Whether the level has brought anything of the kind yet.
    public bool HasComponent(ComponentType type)
    {
        foreach (var (_, types) in groups)
            if (types.Contains(type))
                return true;
        return false;
    }
}
