using Cloudlift.Engine.Chance;

namespace Cloudlift.Engine.Sound.Events;

/// A sound that goes on as long as something does: a bed that loops, and now and then a clip over it.
public sealed class AudioContinuesClipAsset(string key)
{
    public string SoundEventKey => key;
    public AudioClip? ContinuesClip { get; init; }
    public IReadOnlyList<AudioClip> OnceClips { get; init; } = [];

    /// Seconds of the bed alone before each clip over it.
    public float BreakTime { get; init; } = 5;
    public string MixerOutput { get; init; } = "";
    public float Volume { get; init; } = 1;
    public float OnceClipVolume { get; init; } = 1;
    public int Priority { get; init; } = 127;
    public AudioClipSelectorType SelectorType { get; init; } = AudioClipSelectorType.Ordered;

    /// The group it names, or the mixer's own.
    public MixerGroup? Output(Mixer? mixer) => mixer?.FindGroup(MixerOutput) ?? mixer?.Output;

    public AudioClipSelector CreateSelector(RandomHelper random) => SelectorType switch
    {
        AudioClipSelectorType.RandomClip => AudioClipSelectors.RandomClip(OnceClips, random),
        AudioClipSelectorType.RandomWithoutRepeat => AudioClipSelectors.RandomWithoutRepeat(OnceClips, random),
        _ => AudioClipSelectors.InTurn(OnceClips),
    };
}
