using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Chance;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Sound.Events;

/// The clips that one sound event may play.
public sealed class AudioClipGroupAsset(string name)
{
    public string Name => name;
    public IReadOnlyList<AudioClip> Clips { get; init; } = [];
    public AudioClipSelectorType SelectorType { get; init; } = AudioClipSelectorType.Ordered;
    public float Volume { get; init; } = 1;

    /// Of ordered groups: a factor for each clip, by its place in the group from 0 to 1.
    public Curve VolumeOfClip { get; init; } = Curve.Line(1, 1, 1);

    /// Each event keeps one, so that all its soundings share one sequence. It has a chance of its own: whatever is heard, the game goes on alike.
    public AudioClipSelector CreateSelector(SoundEventAsset soundEvent, Stage stage)
    {
        switch (SelectorType)
        {
            case AudioClipSelectorType.Ordered: return AudioClipSelectors.Ordered(Clips, stage.Time, soundEvent.CascadeResetDelay);
            case AudioClipSelectorType.RandomWithoutRepeat: return AudioClipSelectors.RandomWithoutRepeat(Clips, new RandomHelper());
            case AudioClipSelectorType.RandomClip: break;
            default:
                Log.Error($"{stage.Time.Frame}. {Name} ({nameof(AudioClipGroupAsset)}): unknown selector type {SelectorType}, replace with {AudioClipSelectorType.RandomClip}.");
                break;
        }
        return AudioClipSelectors.RandomClip(Clips, new RandomHelper());
    }

    public float GetVolume(int clipIndex) => SelectorType == AudioClipSelectorType.Ordered
        ? Volume * VolumeOfClip.Evaluate((float)clipIndex / Clips.Count)
        : Volume;
}
