namespace Cloudlift.Game.Match3;

/// The sheets of all kinds. A new obstacle adds its line here.
public static class ItemSheets
{
    public static readonly ItemKinds Kinds = new(
    [
        .. ColourSheets.Kinds,
        .. BombSheets.Kinds,
        PearlSheet.Kind, VaseSheet.Kind,

        BoxSheet.Kind, StoneSheet.Kind, CupidSheet.Kind, GiftBoxSheet.Kind, FlowerBedSheet.Kind, LyreSheet.Kind, FoamSheet.Kind,
        BushSheet.Kind, WheelSheet.Kind, TraySheet.Kind,

        ChainSheet.Kind, IceSheet.Kind, SandSheet.Kind, MistSheet.Kind,
        CarpetSheet.Kind, FrescoSheet.Kind, FrescoSheet.Blocker, WallSheet.Vertical, WallSheet.Horizontal,
    ]);
}
