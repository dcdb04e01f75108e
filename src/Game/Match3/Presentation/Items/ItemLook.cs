using System.Numerics;
using Cloudlift.Engine.Drawing;

namespace Cloudlift.Game.Match3;

/// How a kind of item looks.
/// <param name="Template">kinds of one template share their idle views</param>
/// <param name="Picture">its main picture; null when the layers show everything</param>
/// <param name="Crumbs">what flies about when it is hit</param>
public sealed record ItemLook(VisualTags Tag, string Template, string? Picture, string Crumbs = "crumb_wood", string Flash = "#fff2c8")
{
    const string Art = "board/";

    /// Pictures of the layers, the last one left first.
    public string[] Layers { get; private init; } = [];

    public int Order { get; init; } = BoardOrder.Items;

    /// It lies over another item, and shows it.
    public bool IsCover { get; init; }

    /// From the item's own place to the middle of its picture, in cells.
    public Vector2 Centre { get; init; }

    /// The parts of kinds that cover several cells.
    public Func<ViewStrategy>? Strategy { get; init; }

    /// Made ahead for each level that can hold the kind.
    public int StartSize { get; init; }

    /// A quick light when it goes.
    public Color FlashColour { get; } = Color.Parse(Flash);

    public string[] CrumbPictures { get; } = [.. Crumbs.Split(' ').Select(name => $"effects/{name}")];

    public ItemLook With(string layer, int count) => this with { Layers = [.. Enumerable.Range(1, count).Select(i => $"{Art}{layer}_{i}")] };

    // ---- The table

    static ItemLook Colour(VisualTags tag, string name, string flash) =>
        new(tag, "M3VisualColorItem", $"{Art}chip_{name}", $"crumb_{name} shard_{name}", flash) { StartSize = 14 };

    static readonly ItemLook[] All =
    [
        Colour(VisualTags.RedItem, "red", "#ff8a9a"),
        Colour(VisualTags.GreenItem, "green", "#9df0a8"),
        Colour(VisualTags.BlueItem, "blue", "#8ecbff"),
        Colour(VisualTags.YellowItem, "yellow", "#ffe58a"),
        Colour(VisualTags.CyanItem, "cyan", "#a8fff6"),
        Colour(VisualTags.VioletItem, "violet", "#d0a8ff"),
        new(VisualTags.FlowerChip, "M3VisualFlowerChip", Art + "FlowerChip", "petal leaf", "#ffc2d8"),

        new(VisualTags.Bomb, "M3VisualBomb", Art + "bomb", "crumb_violet shard_violet") { StartSize = 2 },
        new(VisualTags.RocketVertical, "M3VisualRocketVertical", Art + "vertical", "crumb_red star_gold") { StartSize = 2 },
        new(VisualTags.RocketHorizontal, "M3VisualRocketHorizontal", Art + "rocket", "crumb_red star_gold") { StartSize = 2 },
        new(VisualTags.Boomerang, "M3VisualBoomerang", Art + "fly", "crumb_red star_gold") { StartSize = 2 },
        new(VisualTags.Rainbow, "M3VisualRainbow", Art + "diskoBall", "confetti_1 confetti_2 confetti_3 confetti_4 confetti_5") { StartSize = 1 },
        new(VisualTags.PlaneMark, "M3VisualPlaneMark", Art + "plane_mark", "crumb_red") { Order = BoardOrder.Mist + 1 },

        new ItemLook(VisualTags.Box, "M3VisualBox", null, "crumb_wood").With("Box", 5),
        new ItemLook(VisualTags.Stone, "M3VisualStone", null, "crumb_stone").With("Cookie", 4),
        new ItemLook(VisualTags.Cupid, "M3VisualCupid", null, "crumb_stone petal").With("Cupid", 3),
        new ItemLook(VisualTags.GiftBox, "M3VisualGiftBox", null, "confetti_1 confetti_2 confetti_3 confetti_4").With("GiftBox", 3),
        new ItemLook(VisualTags.FlowerBed, "M3VisualFlowerBed", null, "petal leaf crumb_earth").With("FlowerBed", 4),
        new(VisualTags.Lyre, "M3VisualLyre", Art + "Lyre", "star_gold"),
        new(VisualTags.Foam, "M3VisualFoam", Art + "Foam", "bubble", "#ffffff"),
        new(VisualTags.Pearl, "M3VisualPearl", Art + "Cherry", "bubble star", "#ffffff"),
        new(VisualTags.Vase, "M3VisualVase", Art + "Donut", "crumb_clay"),

        new ItemLook(VisualTags.Rope, "M3VisualRope", null, "crumb_wood crumb_sand") { IsCover = true }.With("Rope", 3),
        new ItemLook(VisualTags.Ice, "M3VisualIce", null, "crumb_ice", "#d8f4ff") { IsCover = true }.With("Ice", 3),
        new ItemLook(VisualTags.Sand, "M3VisualSand", null, "crumb_sand") { IsCover = true }.With("Sand", 3),
        new ItemLook(VisualTags.Mist, "M3VisualMist", null, "puff", "#ffffff") { Order = BoardOrder.Mist }.With("Mist", 3),

        new(VisualTags.Carpet, "M3VisualCarpet", Art + "Carpet", "crumb_red") { Order = BoardOrder.Carpet },
        new(VisualTags.Fresco, "M3VisualFresco", null, "crumb_sand") { Order = BoardOrder.Fresco, Strategy = () => new FrescoViewStrategy() },
        new ItemLook(VisualTags.FrescoBlocker, "M3VisualFrescoBlocker", null, "crumb_earth crumb_stone") { Order = BoardOrder.Earth }.With("FrescoBlocker", 3),
        new ItemLook(VisualTags.WallVertical, "M3VisualWallVertical", null) { Order = BoardOrder.Walls, Centre = new(0, 0.5f) }.With("WallVertical", 3),
        new ItemLook(VisualTags.WallHorizontal, "M3VisualWallHorizontal", null) { Order = BoardOrder.Walls, Centre = new(0.5f, 0) }.With("WallHorizontal", 3),

        new(VisualTags.Bush, "M3VisualBush", Art + "bush_leaves", "leaf petal") { Centre = new(0.5f), Strategy = () => new BushViewStrategy() },
        new(VisualTags.Wheel, "M3VisualWheel", Art + "wheel", "crumb_clay crumb_stone") { Centre = new(0.5f), Strategy = () => new WheelViewStrategy() },
        new(VisualTags.Tray, "M3VisualTray", Art + "tray", "crumb_wood") { Centre = new(0.5f), Strategy = () => new TrayViewStrategy() },
    ];

    static readonly Dictionary<VisualTags, ItemLook> ByTag = All.ToDictionary(look => look.Tag);

    /// Kinds that are never seen.
    static readonly VisualTags[] Invisible = [VisualTags.PointBomb];

    public static IReadOnlyList<ItemLook> Table => All;

    /// A kind that nobody has drawn yet shows its name; null for kinds that are no item, or are never seen.
    public static ItemLook? Of(VisualTags tag)
    {
        if (ByTag.TryGetValue(tag, out var look))
            return look;
        return ItemKinds.Of(tag).Type is null || Invisible.Contains(tag) ? null : new ItemLook(tag, $"M3Visual{tag}", Art + tag);
    }
}
