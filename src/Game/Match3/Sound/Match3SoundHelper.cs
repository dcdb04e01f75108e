using Cloudlift.Engine.Entities;
using static Cloudlift.Engine.Entities.ComponentType;

namespace Cloudlift.Game.Match3;

/// What it sounds like when something is removed from the board.
public static class Match3SoundHelper
{
    static readonly Dictionary<ComponentType, M3SoundEvent> SoundsByComponent = new()
    {
        [Of<PlaneExplodedComponent>()] = M3SoundEvent.BoomerangStart,
        [Of<Bomb5ItemComponent>()] = M3SoundEvent.CollectBomb,
        [Of<PointBombComponent>()] = M3SoundEvent.CollectBoomerang,
        [Of<RocketExplodedComponent>()] = M3SoundEvent.CollectRocket,
        [Of<ComboBombComponent>()] = M3SoundEvent.ComboBombBomb,
        [Of<RainbowComboBombComponent>()] = M3SoundEvent.ComboRainbow,
        [Of<BoxItemComponent>()] = M3SoundEvent.CollectBox,
        [Of<CupidItemComponent>()] = M3SoundEvent.CollectCupid,
        [Of<ChainEffectComponent>()] = M3SoundEvent.CollectRope,
        [Of<CookieItemComponent>()] = M3SoundEvent.CollectCookie,
        [Of<SandEffectComponent>()] = M3SoundEvent.CollectSand,
        [Of<MistTopEffectComponent>()] = M3SoundEvent.CollectMist,
        [Of<WallComponent>()] = M3SoundEvent.CollectWall,
        [Of<BushItemComponent>()] = M3SoundEvent.CollectBush,
        [Of<GiftBoxComponent>()] = M3SoundEvent.OpenGiftBox,
        [Of<IceEffectComponent>()] = M3SoundEvent.CollectIce,
        [Of<RedItemComponent>()] = M3SoundEvent.CollectRed,
        [Of<GreenItemComponent>()] = M3SoundEvent.CollectGreen,
        [Of<BlueItemComponent>()] = M3SoundEvent.CollectBlue,
        [Of<YellowItemComponent>()] = M3SoundEvent.CollectYellow,
        [Of<CyanItemComponent>()] = M3SoundEvent.CollectCyan,
        [Of<VioletItemComponent>()] = M3SoundEvent.CollectViolet,
    };

    /// Other kinds go silently.
    public static void DispatchEventByComponent(this IMatch3SoundDispatcher dispatcher, ComponentType removed)
    {
        if (SoundsByComponent.TryGetValue(removed, out var soundEvent))
            dispatcher.Invoke(soundEvent);
    }
}
