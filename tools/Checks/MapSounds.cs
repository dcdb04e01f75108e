using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Sound.Events;
using Cloudlift.Game;

namespace Cloudlift.Checks;

/// What the map's sounds are called, for whoever names one. When they can't be read SoundCheck says so, and any name may be right.
sealed class MapSounds
{
    const string File = $"sounds/{ExplorationSoundDispatcher.PresetName}.jsonc";

    readonly AudioPresetAsset? preset;

    public MapSounds(Folder content)
    {
        using var log = Log.Capture(); // of clips that can't be read
        try { preset = new AudioPresetReader(SoundAssets.NewMixer()).Read(new(content, File)); }
        catch (Exception failure) when (failure is InvalidDataException or IOException) { }
    }

    /// A reason when nothing of this name is heard once.
    public string? NotOnce(string name) => preset is null || IsEvent(name) ? null
        : IsLoop(name) ? $"\"{name}\" goes on and on (\"loops\" of {File}), and here something is heard once: name one of its \"events\"" : Unknown(name);

    /// A reason when nothing of this name goes on.
    public string? NotOnAndOn(string name) => preset is null || IsLoop(name) ? null
        : IsEvent(name) ? $"\"{name}\" is heard once (\"events\" of {File}), and here something goes on: name one of its \"loops\"" : Unknown(name);

    public string? Neither(string name) => preset is null || IsEvent(name) || IsLoop(name) ? null : Unknown(name);

    bool IsEvent(string name) => preset!.Find(name) != null;
    bool IsLoop(string name) => preset!.Loops.ContainsKey(name);

    static string Unknown(string name) => $"{File} has no sound \"{name}\"";
}
