using Cloudlift.Engine.Entities;
using static Cloudlift.Engine.Entities.ComponentType;

namespace Cloudlift.Game.Match3;

/// Which explosions and hits are shown. The sheets say how they look.
public static class M3AnimationHelper
{
    public static readonly IReadOnlyList<ComponentType> ExplodeAnimated =
    [
        Of<Bomb5ItemComponent>(), Of<PlaneExplodedComponent>(), Of<ComboBombComponent>(), Of<PlaneComboExplodedComponent>(),
        Of<RocketExplodedComponent>(), Of<PointBombComponent>(), Of<MiniHammerBombComponent>(),
        Of<BombRocketExplosionComponent>(), Of<RainbowComboBombComponent>(),
    ];

    public static readonly IReadOnlyList<ComponentType> EffectsAnimated = [.. ItemSheets.Kinds.All.Where(kind => kind.Hits != null).Select(kind => kind.Type!)];

    /// How all of them look.
    public static readonly IReadOnlyList<EffectLook> Looks = [.. ExplosionSheets.Looks, .. ItemSheets.Kinds.All.SelectMany(kind => kind.Hits ?? [])];

    static readonly PoolInitParams Explosion = new(2, 10, true), Hit = new(10, 20, false);

    /// What is made ahead. Of the others the pool keeps a few once they have been needed.
    public static readonly IReadOnlyList<KeyValuePair<AnimationId, PoolInitParams>> StartParams =
    [
        new(new(Of<RocketExplodedComponent>(), 0), Explosion),
        new(new(Of<RocketExplodedComponent>(), 1), Explosion),
        new(new(Of<Bomb5ItemComponent>(), 0), Explosion),
        new(new(Of<PointBombComponent>(), 0), Explosion),
        new(new(Of<PlaneExplodedComponent>(), 0), Explosion),
        .. ItemSheets.Kinds.All.SelectMany(kind => kind.Hits ?? []).Select(look => KeyValuePair.Create(look.Id, Hit)),
    ];

    /// The same for what flies.
    public static readonly IReadOnlyList<KeyValuePair<AnimationId, PoolInitParams>> BolideStartParams =
    [
        new(new(Of<RocketComponent>(), 0), new(10, 40, true)),
    ];

    /// The variant of a hit, by the layers that are left.
    public static int LayerOf(ComponentType kind, int layersLeft) => ItemSheets.Kinds.Of(kind)!.HitVariant(layersLeft);
}
