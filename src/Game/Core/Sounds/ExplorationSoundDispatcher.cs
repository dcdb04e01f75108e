using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Engine.Sound.Events;

namespace Cloudlift.Game;

public interface IExplorationSoundDispatcher
{
    /// Plays it once. Without a name there is silence.
    void FireOnceEvent(string? key);

    /// What goes on while something does; none without a name.
    AudioContinuesClipAsset? FindContinues(string? key);
}

/// The sounds of the map, by the names that its objects have for them: content/sounds/map.jsonc.
public sealed class ExplorationSoundDispatcher : Component, IExplorationSoundDispatcher
{
    public const string PresetName = "ExplorationSoundPreset";

    [Inject] readonly SoundController soundController = null!;
    [Inject] readonly IResourceManager resourceManager = null!;

    AudioPresetAsset? preset;

    protected override void Created() => resourceManager.LoadAudioPreset(PresetName, found =>
    {
        preset = found.Instance;
        if (preset is not null && IsAlive)
            soundController.AddPreset(preset);
    });

    public void FireOnceEvent(string? key)
    {
        if (!string.IsNullOrEmpty(key))
            (preset?.Find(key) ?? Missing<SoundEventAsset>(key))?.Invoke();
    }

    public AudioContinuesClipAsset? FindContinues(string? key) =>
        string.IsNullOrEmpty(key) ? null : preset?.Loops.GetValueOrDefault(key) ?? Missing<AudioContinuesClipAsset>(key);

    static T? Missing<T>(string key) where T : class
    {
        Log.Error($"[MAP SOUND] no sound \"{key}\" in content/sounds/map.jsonc");
        return null;
    }
}
