using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Sound.Events;

/// A binding as the controller uses it: with its sequence of clips and its output.
public sealed class RuntimeSoundEventBinding
{
    readonly AudioClipSelector selector;

    internal RuntimeSoundEventBinding(SoundEventBinding source, AudioPresetAsset preset, Stage stage)
    {
        (Source, Preset) = (source, preset);
        selector = source.ClipGroup.CreateSelector(source.SoundEvent, stage);
        ResolveOutput();
    }

    public SoundEventBinding Source { get; }
    public AudioPresetAsset Preset { get; }
    public SoundEventAsset SoundEvent => Source.SoundEvent;
    public AudioClipGroupAsset ClipGroup => Source.ClipGroup;

    /// The group that the event names, or the mixer's own.
    public MixerGroup? Output { get; private set; }

    /// Silenced in its preset, or by another event that plays alone.
    public bool IsMuted => Source.Mute || Preset.Solo is { } solo && solo != SoundEvent;

    internal int NextClip() => selector();

    internal void ResolveOutput() => Output = Preset.Mixer?.FindGroup(SoundEvent.Output) ?? Preset.Mixer?.Output;
}

/// One sounding of an event, from its start to its end. Without a source it isn't heard.
public sealed class RuntimeSoundEvent
{
    /// Seconds after which one that never sounded is forgotten.
    const double Patience = 1;

    public SoundEventId EventId { get; private set; }
    public RuntimeSoundEventBinding Binding { get; private set; } = null!;

    /// Ends by itself; the others loop until they are cleared.
    public bool Auto { get; private set; }
    public float Volume { get; private set; }

    /// On the clock that runs also while the game is paused.
    public double Timestamp { get; private set; }

    public AudioSource? Source { get; internal set; }

    /// There was no place for it; one that comes free soon will do. A repeat that came too quickly doesn't wait: it was heard already.
    public bool Waits { get; internal set; }

    /// -1 until a clip was started.
    public int ClipIndex { get; internal set; } = -1;

    public SoundEventAsset Type => EventId.Type!;

    /// For the first time, or once more: what has ended serves the next one.
    internal RuntimeSoundEvent Begin(in SoundEventArgs args, RuntimeSoundEventBinding binding, double now)
    {
        (EventId, Binding, Auto, Volume, Timestamp, Source, ClipIndex, Waits) = (args.EventId, binding, args.Auto, args.Volume, now, null, -1, false);
        return this;
    }

    internal bool IsCompleted(double now) => Source is { } source ? !source.IsPlaying : now - Timestamp >= Patience;
}
