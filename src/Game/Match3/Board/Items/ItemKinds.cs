using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// The sheets of all kinds that a board knows.
public sealed class ItemKinds(IReadOnlyCollection<ItemKind> sheets)
{
    readonly Dictionary<ComponentType, ItemKind> byType = sheets.ToDictionary(kind => kind.Type!);

    /// In the order of their tags. Tags that are no entity of their own have an empty sheet.
    public IReadOnlyList<ItemKind> All { get; } =
        [.. Enum.GetValues<VisualTags>().Select(tag => sheets.SingleOrDefault(sheet => sheet.Tag == tag) ?? new ItemKind(tag))];

    public ItemKind Of(VisualTags tag) => All[(int)tag];

    public ItemKind? Of(ComponentType type) => byType.GetValueOrDefault(type);
}
