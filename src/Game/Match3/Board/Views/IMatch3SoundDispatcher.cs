using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Sound.Events;

namespace Cloudlift.Game.Match3;

/// How board code makes itself heard: by naming what happened.
public interface IMatch3SoundDispatcher
{
    /// Starts a loop that the entity owns.
    void Set(Entity e, M3SoundEvent soundEvent);

    /// Starts a loop that the caller stops with the id; empty when nothing answers to the event.
    SoundEventId Set(M3SoundEvent soundEvent);

    /// Stops the entity's latest loop of this event.
    void Clear(Entity e, M3SoundEvent soundEvent);

    void Clear(M3SoundEvent soundEvent, SoundEventId eventId);

    /// Plays it once.
    void Invoke(M3SoundEvent soundEvent);
}
