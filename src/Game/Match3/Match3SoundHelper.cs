using Cloudlift.Engine.Entities;
using static Cloudlift.Engine.Entities.ComponentType;

namespace Cloudlift.Game.Match3;

/// What it sounds like when something is removed from the board.
public static class Match3SoundHelper
{
    /// Explosions. Kinds of items have theirs in their sheets.
    static readonly Dictionary<ComponentType, M3SoundEvent> SoundsByComponent = new()
    {
        [Of<PlaneExplodedComponent>()] = M3SoundEvent.BoomerangStart,
        [Of<RocketExplodedComponent>()] = M3SoundEvent.CollectRocket,
        [Of<ComboBombComponent>()] = M3SoundEvent.ComboBombBomb,
        [Of<RainbowComboBombComponent>()] = M3SoundEvent.ComboRainbow,
    };

    /// Other kinds go silently.
    public static void DispatchEventByComponent(this IMatch3SoundDispatcher dispatcher, ComponentType removed)
    {
        if (!SoundsByComponent.TryGetValue(removed, out var soundEvent))
            soundEvent = ItemKinds.Of(removed)?.Sound ?? M3SoundEvent.None;
        if (soundEvent != M3SoundEvent.None)
            dispatcher.Invoke(soundEvent);
    }
}
