using Cloudlift.Engine.Entities;
using static Cloudlift.Engine.Entities.ComponentType;

namespace Cloudlift.Game.Match3;

/// The numbers under which kinds of item are counted for the statistics.
public static class M3AnalyticsId
{
    /// Both rockets share a number.
    public static readonly IReadOnlyDictionary<ComponentType, int> All = new Dictionary<ComponentType, int>
    {
        [Of<AnalyticComboComponent>()] = 1,
        [Of<RedItemComponent>()] = 2,
        [Of<GreenItemComponent>()] = 3,
        [Of<BlueItemComponent>()] = 4,
        [Of<YellowItemComponent>()] = 5,
        [Of<VioletItemComponent>()] = 6,
        [Of<CyanItemComponent>()] = 7,
        [Of<PlaneComponent>()] = 8,
        [Of<VRocketComponent>()] = 9,
        [Of<HRocketComponent>()] = 9,
        [Of<Bomb5ItemComponent>()] = 10,
        [Of<RainbowBombComponent>()] = 11,
        [Of<CarpetComponent>()] = 12,
        [Of<CookieItemComponent>()] = 13,
        [Of<DonutItemComponent>()] = 14,
        [Of<BushItemComponent>()] = 15,
        [Of<MistTopEffectComponent>()] = 16,
        [Of<FoamItemComponent>()] = 17,
        [Of<FrescoItemComponent>()] = 18,
        [Of<LyreItemComponent>()] = 19,
        [Of<CherryItemComponent>()] = 20,
        [Of<IceEffectComponent>()] = 21,
        [Of<CupidItemComponent>()] = 22,
        [Of<FlowerChipItemComponent>()] = 23,
        [Of<TrayCoreComponent>()] = 24,
    };

    /// 0 for a kind that is not counted.
    public static int GetAnalyticId(ComponentType type) => All.GetValueOrDefault(type);
}
