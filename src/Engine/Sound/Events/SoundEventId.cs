namespace Cloudlift.Engine.Sound.Events;

/// One sounding of an event.
public readonly record struct SoundEventId(SoundEventAsset? Type, int Instance)
{
    public static readonly SoundEventId Empty = new(null, -1);

    public bool IsEmpty => Type is null;

    /// Stops it. Not for an empty id.
    public void Clear() => Type!.Clear(this);
}

/// What a sound event tells its listener: start (Status) or stop an instance; Auto ones end by themselves, the others loop.
/// Volume is a share of the event's own.
public readonly record struct SoundEventArgs(SoundEventId EventId, bool Status, bool Auto, float Volume = 1)
{
    public SoundEventAsset Asset => EventId.Type!;
}
