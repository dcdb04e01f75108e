using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// The sheets of all kinds.
public static class ItemKinds
{
    static readonly ItemKind[] Sheets =
    [
        .. ColourSheets.Kinds,
        .. BombSheets.Kinds,
        PearlSheet.Kind, VaseSheet.Kind,

        BoxSheet.Kind, StoneSheet.Kind, CupidSheet.Kind, GiftBoxSheet.Kind, FlowerBedSheet.Kind, LyreSheet.Kind, FoamSheet.Kind,
        BushSheet.Kind, WheelSheet.Kind, TraySheet.Kind,

        ChainSheet.Kind, IceSheet.Kind, SandSheet.Kind, MistSheet.Kind,
        CarpetSheet.Kind, FrescoSheet.Kind, FrescoSheet.Blocker, WallSheet.Vertical, WallSheet.Horizontal,
    ];

    /// In the order of their tags. Tags that are no entity of their own have an empty sheet.
    public static readonly IReadOnlyList<ItemKind> All =
        [.. Enum.GetValues<VisualTags>().Select(tag => Sheets.SingleOrDefault(sheet => sheet.Tag == tag) ?? new ItemKind(tag))];

    static readonly Dictionary<ComponentType, ItemKind> ByType = Sheets.ToDictionary(kind => kind.Type!);

    public static ItemKind Of(VisualTags tag) => All[(int)tag];

    public static ItemKind? Of(ComponentType type) => ByType.GetValueOrDefault(type);
}
