using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Engine.Sound.Events;

namespace Cloudlift.Game;

/// The interface sounds of a scene. When the scene goes, so do they; the next scene names its own.
public sealed class GuiSoundDispatcher : Component, IGuiSoundDispatcher, IInstaller
{
    public const string PresetName = "interface";

    [Inject] readonly SoundController soundController = null!;
    [Inject] readonly IResourceManager resourceManager = null!;

    AudioPresetAsset? guiPresetAsset;

    public void Install(Container container) => container.Bind<IGuiSoundDispatcher>(this);

    public void FireEvent(GuiSoundEvents sound) => GetAsset(sound)?.Invoke();

    public SoundEventAsset? GetAsset(GuiSoundEvents sound)
    {
        if (sound == GuiSoundEvents.None)
            return null;
        var asset = guiPresetAsset?.Find(sound.ToString());
        if (asset is null)
            Log.Error($"[GUI SOUND] sound event {sound} not found");
        return asset;
    }

    protected override void Created() => resourceManager.LoadAudioPreset(PresetName, preset =>
    {
        guiPresetAsset = preset.Instance;
        if (guiPresetAsset is not null && IsAlive)
            soundController.AddPreset(guiPresetAsset);
    });

    protected override void Destroyed() => soundController.ClearAllPresets();
}
