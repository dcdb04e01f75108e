using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Sound;
using Cloudlift.Engine.Sound.Events;

namespace Cloudlift.Game;

/// Where sounds come from: presets are files of `content/sounds`, read once; single events and loops are those of the map's preset.
sealed class SoundAssets(AssetStore store, Mixer mixer)
{
    const string MapPreset = "sounds/map.jsonc";

    readonly Dictionary<string, AudioPresetAsset> presets = [];
    readonly AudioPresetReader reader = new(mixer);

    public void Register()
    {
        // Code knows these presets by names of its own.
        store.Catalogue.AddFile("AudioPresets/M3DefaultSoundPreset", "sounds/board.jsonc");
        store.Catalogue.AddFile($"AudioPresets/{GuiSoundDispatcher.PresetName}", "sounds/interface.jsonc");
        store.Catalogue.AddFile($"AudioPresets/{ExplorationSoundDispatcher.PresetName}", MapPreset);

        store.Read(file => Preset(Path.ChangeExtension(file.Name, ".jsonc")), atOnce: true);
        store.Read(file => Preset(MapPreset).Find(NameOf(file)), atOnce: true);
        store.Read(file => Preset(MapPreset).Loops.GetValueOrDefault(NameOf(file)), atOnce: true);
        store.Read(file => file.Folder.Exists($"{file.Name}.ogg") ? AudioClip.FromFile(file.FullPath + ".ogg") : null, atOnce: true);
    }

    AudioPresetAsset Preset(string file)
    {
        if (!presets.TryGetValue(file, out var preset))
            presets[file] = preset = reader.Read(new AssetFile(store.Content, file, file));
        return preset;
    }

    static string NameOf(AssetFile file) => Path.GetFileNameWithoutExtension(file.Address);
}
