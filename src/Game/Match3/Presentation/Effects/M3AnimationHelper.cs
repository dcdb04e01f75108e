using Cloudlift.Engine.Entities;
using static Cloudlift.Engine.Entities.ComponentType;

namespace Cloudlift.Game.Match3;

/// Which explosions and hits are shown. EffectLook says how they look.
public static class M3AnimationHelper
{
    public static readonly IReadOnlyList<ComponentType> ExplodeAnimated =
    [
        Of<Bomb5ItemComponent>(), Of<PlaneExplodedComponent>(), Of<ComboBombComponent>(), Of<PlaneComboExplodedComponent>(),
        Of<RocketExplodedComponent>(), Of<PointBombComponent>(), Of<BombRocketExplosionComponent>(), Of<RainbowComboBombComponent>(),
    ];

    public static readonly IReadOnlyList<ComponentType> EffectsAnimated =
    [
        Of<SandEffectComponent>(), Of<ChainEffectComponent>(), Of<BoxItemComponent>(), Of<CookieItemComponent>(), Of<IceEffectComponent>(),
        Of<WallHorizontalComponent>(), Of<WallVerticalComponent>(), Of<GiftBoxComponent>(), Of<MistTopEffectComponent>(),
        Of<LyreItemComponent>(), Of<FrescoBlockerItemComponent>(),
    ];

    static readonly PoolInitParams Explosion = new(2, 10, true), Hit = new(10, 20, false);

    /// What is made ahead. Of the others the pool keeps a few once they have been needed.
    public static readonly IReadOnlyList<KeyValuePair<AnimationId, PoolInitParams>> StartParams =
    [
        new(new(Of<RocketExplodedComponent>(), 0), Explosion),
        new(new(Of<RocketExplodedComponent>(), 1), Explosion),
        new(new(Of<Bomb5ItemComponent>(), 0), Explosion),
        new(new(Of<PointBombComponent>(), 0), Explosion),
        new(new(Of<PlaneExplodedComponent>(), 0), Explosion),
        new(new(Of<SandEffectComponent>(), 0), Hit),
        new(new(Of<ChainEffectComponent>(), 0), Hit),
        new(new(Of<ChainEffectComponent>(), 1), Hit),
        new(new(Of<BoxItemComponent>(), 0), Hit),
        new(new(Of<BoxItemComponent>(), 1), Hit),
        new(new(Of<CookieItemComponent>(), 0), Hit),
        new(new(Of<IceEffectComponent>(), 0), Hit),
        new(new(Of<WallHorizontalComponent>(), 0), Hit),
        new(new(Of<WallVerticalComponent>(), 0), Hit),
        new(new(Of<GiftBoxComponent>(), 1), Hit),
        new(new(Of<GiftBoxComponent>(), 0), Hit),
        new(new(Of<MistTopEffectComponent>(), 0), Hit),
        new(new(Of<FrescoBlockerItemComponent>(), 0), Hit),
    ];

    /// The same for what flies.
    public static readonly IReadOnlyList<KeyValuePair<AnimationId, PoolInitParams>> BolideStartParams =
    [
        new(new(Of<RocketComponent>(), 0), new(10, 40, true)),
    ];

    /// The variant of a hit, by the layers that are left.
    public static int LayerOf(ComponentType kind, int layersLeft) =>
        kind == Of<ChainEffectComponent>() ? Math.Min(layersLeft, 1)
        : kind == Of<GiftBoxComponent>() ? layersLeft <= 2 ? 1 : 0
        : kind == Of<BoxItemComponent>() ? layersLeft >= 3 ? 1 : 0
        : 0;
}
