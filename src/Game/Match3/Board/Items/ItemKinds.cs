using Cloudlift.Engine.Entities;
using static Cloudlift.Engine.Entities.ComponentType;

namespace Cloudlift.Game.Match3;

/// What is known about a kind before any level is loaded.
/// <param name="Type">the component that marks an entity as this kind; null for kinds that are no entity of their own</param>
/// <param name="Group">the class of kinds it belongs to; null when the factory does not make it</param>
/// <param name="Icon">the picture of a goal of this kind</param>
/// <param name="PlaneTarget">how planes choose it when it is a goal</param>
public sealed record ItemKind(VisualTags Tag, ComponentType? Type, ComponentType? Group, string? Icon, ComponentType[] PlaneTarget);

/// The table of all kinds, one row each.
public static class ItemKinds
{
    static readonly ComponentType[]
        Layers = [Of<LayersItemsPlaneTargetComponent>()],
        Simple = [Of<SimplePlaneTargetComponent>()],
        Conditional = [Of<ConditionalPlaneTargetComponent>()];

    static readonly ComponentType
        Colour = Of<SimpleItemComponent>(),
        Bomb = Of<BombTypeComponent>(),
        Obstacle = Of<ObstacleItemComponent>(),
        Effect = Of<EffectItemComponent>(),
        Complex = Of<ComplexItemComponent>();

    public static readonly IReadOnlyList<ItemKind> All =
    [
        new(VisualTags.None,             null,                             null,                               null,               Layers),
        new(VisualTags.RedItem,          Of<RedItemComponent>(),           Colour,                             "chip_red",         Simple),
        new(VisualTags.GreenItem,        Of<GreenItemComponent>(),         Colour,                             "chip_green",       Simple),
        new(VisualTags.BlueItem,         Of<BlueItemComponent>(),          Colour,                             "chip_blue",        Simple),
        new(VisualTags.YellowItem,       Of<YellowItemComponent>(),        Colour,                             "chip_yellow",      Simple),
        new(VisualTags.CyanItem,         Of<CyanItemComponent>(),          Colour,                             "chip_cyan",        Simple),
        new(VisualTags.VioletItem,       Of<VioletItemComponent>(),        Colour,                             "chip_violet",      Simple),
        new(VisualTags.Bomb,             Of<Bomb5ItemComponent>(),         Bomb,                               "bomb",             Simple),
        new(VisualTags.RocketVertical,   Of<VRocketComponent>(),           Bomb,                               "vertical",         Simple),
        new(VisualTags.RocketHorizontal, Of<HRocketComponent>(),           Bomb,                               "rocket",           Simple),
        new(VisualTags.Boomerang,        Of<PlaneComponent>(),             Bomb,                               "fly",              Simple),
        new(VisualTags.Rainbow,          Of<RainbowBombComponent>(),       Of<RainbowBombComponent>(),         "diskoBall",        Simple),
        new(VisualTags.Box,              Of<BoxItemComponent>(),           Obstacle,                           "Box",              Layers),
        new(VisualTags.Rope,             Of<ChainEffectComponent>(),       Effect,                             null,               Layers),
        new(VisualTags.Sand,             Of<SandEffectComponent>(),        Effect,                             null,               Layers),
        new(VisualTags.Pearl,            Of<CherryItemComponent>(),        Complex,                            "Cherry",           Layers),
        new(VisualTags.Stone,            Of<CookieItemComponent>(),        Obstacle,                           "Cookie",           Layers),
        new(VisualTags.Vase,             Of<DonutItemComponent>(),         Complex,                            "Donut",            [Of<PathItemsPlaneTargetComponent>(), Of<GeneratorTargetComponent>()]),
        new(VisualTags.Ice,              Of<IceEffectComponent>(),         Effect,                             "ice2",             Layers),
        new(VisualTags.Bush,             Of<BushItemComponent>(),          Obstacle,                           "Bush",             Layers),
        new(VisualTags.PlaneMark,        Of<PlaneMarkComponent>(),         Bomb,                               null,               Layers),
        new(VisualTags.Carpet,           Of<CarpetComponent>(),            null,                               "Carpet",           Conditional),
        new(VisualTags.WallVertical,     Of<WallVerticalComponent>(),      null,                               null,               Layers),
        new(VisualTags.WallHorizontal,   Of<WallHorizontalComponent>(),    null,                               null,               Layers),
        new(VisualTags.Emitter,          null,                             null,                               null,               Layers),
        new(VisualTags.Portal,           null,                             null,                               null,               Layers),
        new(VisualTags.PointBomb,        Of<PointBombComponent>(),         Bomb,                               null,               Layers),
        new(VisualTags.VaseCollector,    null,                             null,                               null,               Layers),
        new(VisualTags.GiftBox,          Of<GiftBoxComponent>(),           Obstacle,                           "GiftBox",          Layers),
        new(VisualTags.Mist,             Of<MistTopEffectComponent>(),     Of<FieldTopEffectComponent>(),      "mist_goal",        Layers),
        new(VisualTags.Gravity,          null,                             null,                               null,               Layers),
        new(VisualTags.Lyre,             Of<LyreItemComponent>(),          Obstacle,                           "Lyre",             Layers),
        new(VisualTags.Cupid,            Of<CupidItemComponent>(),         Obstacle,                           "Cupid",            Layers),
        new(VisualTags.FlowerBed,        Of<FlowerBedItemComponent>(),     Obstacle,                           "FlowerBed",        [Of<MultiplyDamagePlaneTargetComponent>()]),
        new(VisualTags.FlowerChip,       Of<FlowerChipItemComponent>(),    Colour,                             "FlowerChip",       Layers),
        new(VisualTags.Fresco,           Of<FrescoItemComponent>(),        Of<FrescoItemComponent>(),          "dig_aim",          Conditional),
        new(VisualTags.FrescoBlocker,    Of<FrescoBlockerItemComponent>(), Of<FrescoBlockerItemComponent>(),   "dig_0",            Conditional),
        new(VisualTags.Foam,             Of<FoamItemComponent>(),          Obstacle,                           "Foam",             [Of<FieldEffectPlaneTargetComponent>()]),
        new(VisualTags.RandomColorItem,  null,                             null,                               null,               Layers),
        new(VisualTags.Wheel,            Of<WheelCoreComponent>(),         Obstacle,                           "PottersWheel",     [Of<SingleDamagePlaneTargetComponent>()]),
        new(VisualTags.DropZone,         null,                             null,                               null,               Layers),
        new(VisualTags.Tray,             Of<TrayCoreComponent>(),          Obstacle,                           "berry_icon_level", [Of<GeneratorTargetComponent>()]),
        new(VisualTags.TutorialItem,     null,                             null,                               null,               Layers),
    ];

    static readonly Dictionary<ComponentType, ItemKind> ByType = All.Where(k => k.Type != null).ToDictionary(k => k.Type!);

    /// Rows stand in the order of the tags' numbers.
    public static ItemKind Of(VisualTags tag) => All[(int)tag];

    public static ItemKind? Of(ComponentType type) => ByType.GetValueOrDefault(type);
}
