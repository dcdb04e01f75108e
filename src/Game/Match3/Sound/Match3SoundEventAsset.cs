using Cloudlift.Engine.Sound.Events;

namespace Cloudlift.Game.Match3;

/// A sound event that answers to something that happens on the board.
public sealed class Match3SoundEventAsset(M3SoundEvent soundEvent) : SoundEventAsset(soundEvent.ToString())
{
    public M3SoundEvent SoundEvent => soundEvent;
}
