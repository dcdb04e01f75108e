using Cloudlift.Engine.Entities;
using static Cloudlift.Engine.Entities.ComponentType;

namespace Cloudlift.Game.Match3;

/// Which explosions and hits are shown. EffectLook says how explosions look, the sheets of the kinds how hits do.
public static class M3AnimationHelper
{
    public static readonly IReadOnlyList<ComponentType> ExplodeAnimated =
    [
        Of<Bomb5ItemComponent>(), Of<PlaneExplodedComponent>(), Of<ComboBombComponent>(), Of<PlaneComboExplodedComponent>(),
        Of<RocketExplodedComponent>(), Of<PointBombComponent>(), Of<MiniHammerBombComponent>(), Of<BombRocketExplosionComponent>(), Of<RainbowComboBombComponent>(),
    ];

    public static readonly IReadOnlyList<ComponentType> EffectsAnimated = [.. ItemKinds.All.Where(kind => kind.Hits != null).Select(kind => kind.Type!)];

    static readonly PoolInitParams Explosion = new(2, 10, true), Hit = new(10, 20, false);

    /// What is made ahead. Of the others the pool keeps a few once they have been needed.
    public static readonly IReadOnlyList<KeyValuePair<AnimationId, PoolInitParams>> StartParams =
    [
        new(new(Of<RocketExplodedComponent>(), 0), Explosion),
        new(new(Of<RocketExplodedComponent>(), 1), Explosion),
        new(new(Of<Bomb5ItemComponent>(), 0), Explosion),
        new(new(Of<PointBombComponent>(), 0), Explosion),
        new(new(Of<PlaneExplodedComponent>(), 0), Explosion),
        .. ItemKinds.All.SelectMany(kind => kind.Hits ?? []).Select(look => KeyValuePair.Create(look.Id, Hit)),
    ];

    /// The same for what flies.
    public static readonly IReadOnlyList<KeyValuePair<AnimationId, PoolInitParams>> BolideStartParams =
    [
        new(new(Of<RocketComponent>(), 0), new(10, 40, true)),
    ];

    /// The variant of a hit, by the layers that are left.
    public static int LayerOf(ComponentType kind, int layersLeft) => ItemKinds.Of(kind)!.HitVariant(layersLeft);
}
