namespace Cloudlift.Engine.Sound.Events;

/// What code fires instead of a sound file. Which clips answer, and where they sound, stands in the presets.
public class SoundEventAsset(string name)
{
    int nextInstance = int.MinValue;

    public string Name => name;

    /// Seconds in which a repeat of this event is dropped.
    public float CutoffDelay { get; set; } = 0.2f;

    /// A clip starts only if more than this many seconds of it are left.
    public float MinimumPlayTime { get; set; } = 0.3f;

    /// A pause longer than this sets an ordered group of clips back to its first one.
    /// For a climb to be heard it must be longer than <see cref="CutoffDelay"/>.
    public float CascadeResetDelay { get; set; } = 0.05f;

    /// The mixer group it plays into; sounds are counted and limited per output.
    public string Output { get; set; } = "";
    public float Volume { get; set; } = 1;

    /// 0 to 255: a higher one may take the place of a lower one.
    public int Priority { get; set; } = 127;

    event Action<SoundEventArgs>? Handlers;

    /// Plays it once, with this share of its volume.
    public void Invoke() => Invoke(1);
    public void Invoke(float volume) => Handlers?.Invoke(new SoundEventArgs(NewId(), Status: true, Auto: true, volume));

    /// Plays it in a loop, until the id is cleared.
    public SoundEventId Set()
    {
        var id = NewId();
        Handlers?.Invoke(new SoundEventArgs(id, Status: true, Auto: false));
        return id;
    }

    public void Clear(SoundEventId id) => Handlers?.Invoke(new SoundEventArgs(id, Status: false, Auto: false));

    public void Subscribe(Action<SoundEventArgs> listener) => Handlers += listener;
    public void Unsubscribe(Action<SoundEventArgs> listener) => Handlers -= listener;
    public void UnsubscribeAll() => Handlers = null;

    public override string ToString() => $"[SOUND EVENT] {Name} Out => {Output} volume => {Volume} priority => {Priority} ";

    SoundEventId NewId() => new(this, nextInstance++);
}
