using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Engine.Sound;
using Cloudlift.Engine.Sound.Events;

namespace Cloudlift.Game;

/// Something on the map that is heard as long as it goes on: a bed that loops, and now and then a clip over it.
/// It grows faint as the camera leaves it.
public sealed class ExplorationContinuesSoundController : Component, IUpdated
{
    /// In world units from the middle of the view: from here on it is less, and there nothing is left.
    const float Near = 3, Far = 9;

    [Inject] readonly SoundController soundController = null!;
    [Inject] readonly Mixer mixer = null!;

    readonly AudioSource audioSourceContinue = new() { Loop = true }, audioSourceOnce = new();
    AudioContinuesClipAsset? soundAsset;
    Routine? clips;
    float fadesTo = 1, fadesBy;

    /// Heard everywhere alike, as wind and waves are.
    public bool IsEverywhere { get; init; }

    /// A share of its volume.
    public float Presence { get; set; } = 1;

    /// Its presence goes there within so many seconds.
    public void Fade(float presence, float seconds)
    {
        (fadesTo, fadesBy) = (presence, seconds > 0 ? Math.Abs(presence - Presence) / seconds : 0);
        if (seconds <= 0)
            Presence = presence;
    }

    /// How much of something at this place is heard from where one looks.
    public static float Nearness(Camera? camera, Vector2 place) =>
        camera is null ? 1 : Math.Clamp((Far - Vector2.Distance(camera.WorldRect.Centre, place)) / (Far - Near), 0, 1);

    /// None is silence.
    public void SetSoundAsset(AudioContinuesClipAsset? asset)
    {
        if (asset == soundAsset)
            return;
        Stop();
        soundAsset = asset;
        if (IsOn)
            Play();
    }

    protected override void Created()
    {
        Object.Add(new SceneObject("Bed", audioSourceContinue));
        Object.Add(new SceneObject("Clips", audioSourceOnce));
        soundController.OnSoundToggled += ToggleSound;
        WhenGone(() => soundController.OnSoundToggled -= ToggleSound);
    }

    protected override void TurnedOn() => Play();
    protected override void TurnedOff() => Stop();

    void Play()
    {
        if (soundAsset is not { } asset)
            return;
        ToggleSound(soundController.IsSoundEnabled());
        foreach (var source in (AudioSource[])[audioSourceContinue, audioSourceOnce])
            (source.Output, source.Priority) = (asset.Output(mixer), asset.Priority);
        Update();
        audioSourceContinue.Clip = asset.ContinuesClip;
        audioSourceContinue.Play();
        clips = Run(PlayClips(asset));
    }

    void Stop()
    {
        clips?.Stop();
        audioSourceContinue.Stop();
        audioSourceOnce.Stop();
    }

    IEnumerator<Wait> PlayClips(AudioContinuesClipAsset asset)
    {
        var next = asset.CreateSelector(new());
        while (true)
        {
            yield return Wait.Seconds(Math.Max(asset.BreakTime, 0.1f));
            if (next() is not (>= 0 and var index))
                continue;
            audioSourceOnce.Clip = asset.OnceClips[index];
            audioSourceOnce.Play();
            yield return Wait.Seconds(asset.OnceClips[index].Length);
        }
    }

    void ToggleSound(bool isEnabled) => audioSourceContinue.Mute = audioSourceOnce.Mute = !isEnabled;

    public void Update()
    {
        if (soundAsset is not { } asset)
            return;
        if (fadesBy > 0 && Presence != fadesTo)
            Presence = Presence < fadesTo ? Math.Min(fadesTo, Presence + fadesBy * Time.UnscaledDelta) : Math.Max(fadesTo, Presence - fadesBy * Time.UnscaledDelta);
        var volume = IsEverywhere ? Presence : Presence * Nearness(Camera.Main(Stage), new(Object.WorldPosition.X, Object.WorldPosition.Y));
        audioSourceContinue.Volume = asset.Volume * volume;
        audioSourceOnce.Volume = asset.OnceClipVolume * volume;
    }
}
