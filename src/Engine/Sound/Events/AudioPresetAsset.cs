using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Sound.Events;

/// Which clips answer to an event.
public sealed record SoundEventBinding(SoundEventAsset SoundEvent, AudioClipGroupAsset ClipGroup, bool Mute = false);

/// The sounds of a part of the game, switched on together.
public sealed class AudioPresetAsset(string name)
{
    static readonly Prefab PlainSource = new("Sound", static () => new SceneObject("Sound", new AudioSource()));

    public string Name => name;

    /// Where its outputs are found.
    public Mixer? Mixer { get; set; }

    /// Output volumes that come into force with it.
    public MixerSnapshot? Snapshot { get; init; }

    /// What its sounds play on.
    public Prefab Prefab { get; init; } = PlainSource;

    /// When set, only this event is heard: for those who work on it.
    public SoundEventAsset? Solo { get; init; }

    /// While more sounds than this play on an output, a new one must take the place of another.
    public int OutputCapacity { get; init; } = 5;

    public IReadOnlyList<SoundEventBinding> Bindings { get; init; } = [];

    /// Sounds that go on, by name.
    public IReadOnlyDictionary<string, AudioContinuesClipAsset> Loops { get; init; } = new Dictionary<string, AudioContinuesClipAsset>();

    public SoundEventAsset? Find(string soundEvent)
    {
        for (var i = 0; i < Bindings.Count; i++) // asked for each sound: an enumerator would be left behind each time
            if (Bindings[i].SoundEvent.Name == soundEvent)
                return Bindings[i].SoundEvent;
        return null;
    }

    public override string ToString() => Name;
}
