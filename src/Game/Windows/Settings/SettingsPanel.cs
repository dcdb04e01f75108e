using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Engine.Sound.Events;
using Cloudlift.Engine.Sound.Music;
using Cloudlift.Game.Gui;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Windows;

/// Sound and music beside the board, folded away behind a cog. It closes by itself when nobody uses it.
public sealed class SettingsPanel : Component, IUpdated
{
    const float OpenDelayTime = 5, FastCloseTime = 0.2f, Size = 84;

    [Inject] readonly SoundController soundController = null!;
    [Inject] readonly MusicController musicController = null!;
    [Inject(Optional = true)] readonly ITechAnalyticsController? analyticsController = null;

    readonly Animator motion = new();
    SceneObject sound = null!, music = null!;
    bool isOpened;
    float openTime;

    /// The cog, with the switches to its left.
    public static SceneObject Build()
    {
        var panel = new SettingsPanel();
        var group = new Group();
        var switches = new SceneObject("Switches", new Area { Fit = Fit.Both, Pivot = new(1, 0.5f) },
            group, new Row { Spacing = 12, Padding = new(0, 16, 0, 0) },
            panel.sound = RoundButton("icon_sound", panel.OnSoundButton, size: Size), panel.music = RoundButton("icon_music", panel.OnMusicButton, size: Size))
                .At(Anchors.Left);
        var layer = panel.motion.Layer();
        layer.State("In", Fold("In", 0, 0));
        layer.State("Open", Fold("Open", 0, 1));
        layer.State("Close", Fold("Close", 1, 0));
        return RoundButton("icon_settings", panel.OnSettings, size: Size).With(panel, panel.motion, switches);

        Clip Fold(string name, float from, float to) => new Clip(name)
            .Value(v => group.Opacity = v, (0, from), (0.2f, to, Ease.Linear))
            .Steps(v => group.TakesPointer = v, (0, to > 0))
            .Scale(switches, (0, 0.4f + 0.6f * from), (0.2f, 0.4f + 0.6f * to, Ease.Out));
    }

    protected override void Started()
    {
        Show(sound, "icon_sound", soundController.IsSoundEnabled());
        Show(music, "icon_music", musicController.IsMusicEnabled());
    }

    void IUpdated.Update()
    {
        if (!isOpened)
            return;
        if (Stage.Input.WasPressed && !Area.Of(Object).ContainsScreen(Stage.Input.Pointer) && !Area.Of(sound.Parent!).ContainsScreen(Stage.Input.Pointer))
            openTime = Math.Min(openTime, FastCloseTime);
        openTime -= Time.Delta;
        if (openTime <= 0)
            OnSettings();
    }

    void OnSettings()
    {
        isOpened = !isOpened;
        openTime = OpenDelayTime;
        Turn(isOpened ? "Open" : "Close");
        analyticsController?.TechEvent(new AnalyticsButtonClick("SettingsController", nameof(OnSettings)));
    }

    void OnSoundButton() => Show(sound, "icon_sound", soundController.ToggleSound());
    void OnMusicButton() => Show(music, "icon_music", musicController.ToggleSound());

    void Show(SceneObject button, string icon, bool isOn)
    {
        button.Child("Icon")!.Need<Picture>().Name = $"interface/{icon}{(isOn ? "" : "_off")}";
        openTime = OpenDelayTime;
    }

    /// Half way through it turns round where it is.
    void Turn(string state)
    {
        var layer = motion.Layer();
        motion.Play(state, 0, layer.Current?.Name is null or "In" ? 0 : 1 - Math.Clamp(layer.NormalizedTime, 0, 1));
    }
}
