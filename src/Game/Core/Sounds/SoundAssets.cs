using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Sound;
using Cloudlift.Engine.Sound.Events;

namespace Cloudlift.Game;

/// Where sounds come from: presets are files of `content/sounds`, read once.
sealed class SoundAssets(AssetStore store, Mixer mixer)
{
    /// With the outputs that presets may name.
    public static Mixer NewMixer() => new("Music", "Board", "Interface", "Map");

    readonly Dictionary<string, AudioPresetAsset> presets = [];
    readonly AudioPresetReader reader = new(mixer);

    public void Register()
    {
        store.Read(file => Preset(file.Name), atOnce: true);
        store.Read(file => file.Folder.Exists(file.Name) ? AudioClip.FromFile(file.FullPath) : null, atOnce: true);
    }

    AudioPresetAsset Preset(string file)
    {
        if (!presets.TryGetValue(file, out var preset))
            presets[file] = preset = reader.Read(new AssetFile(store.Content, file));
        return preset;
    }
}
