using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// What it sounds like when something is removed from the board.
public static class Match3SoundHelper
{
    /// As the kind's sheet says; some go silently.
    public static void DispatchEventByComponent(this IMatch3SoundDispatcher dispatcher, ItemKinds kinds, ComponentType removed)
    {
        if (kinds.Of(removed) is { Sound: not M3SoundEvent.None } kind)
            dispatcher.Invoke(kind.Sound);
    }
}
