using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Sound.Music;

/// Background music: one piece fades into the next, also while the game is paused, and a special piece
/// makes way for the default one again.
public sealed class MusicController : Component
{
    const string MusicSettingKey = "musicEnabled";

    [Inject] readonly Preferences preferences = null!;

    MixerGroup presence = null!;
    AudioSource audioSource1 = null!, audioSource2 = null!, activeAudioSource = null!;
    Routine? fade;
    AudioClip? defaultClip;
    float defaultVolume;
    bool isMusicEnabled = true, isLoaded;

    /// Whether the default music was playing when it was last replaced: then its successor follows gently.
    bool wasDefault = true;

    /// The mixer group that music plays into.
    public MixerGroup? Output { get; init; }

    /// From one default music to the next: a share of the volume over seconds.
    public Curve DefaultMusicChangeCurve { get; init; } = new((0, 0), (2.5f, 1));

    /// Into and out of special music.
    public Curve MusicActionCurve { get; init; } = new((0, 0), (1, 1));

    /// Something else is to be heard for a while: whatever plays is as loud as this share of its volume.
    public float Presence { get => presence.Volume; set => presence.Volume = value; }

    /// Whoever wanted that has gone. Music that they had silenced isn't heard again on its way out.
    public void ComeBack()
    {
        if (Presence == 0)
            (fade is { IsRunning: true } ? Other : activeAudioSource).Clip = null;
        Presence = 1;
    }

    /// What the playing music is brought to.
    public float Volume { get; set; } = 1;

    public AudioClip? Current => activeAudioSource.Clip;

    /// Says whether music is on now.
    public event Action<bool>? OnMusicToggled;

    protected override void Created()
    {
        presence = new("Music that plays", Output);
        audioSource1 = Object.Add(new AudioSource { Output = presence, Priority = 255, Loop = true });
        audioSource2 = Object.Add(new AudioSource { Output = presence, Priority = 255, Loop = true });
        activeAudioSource = audioSource1;
    }

    // ---- The player's switch

    public bool IsMusicEnabled()
    {
        if (!isLoaded)
        {
            isLoaded = true;
            isMusicEnabled = preferences.GetInt(MusicSettingKey, 1) > 0;
            audioSource1.Mute = audioSource2.Mute = !isMusicEnabled;
        }
        return isMusicEnabled;
    }

    public bool ToggleSound()
    {
        isMusicEnabled = !isMusicEnabled;
        audioSource1.Mute = audioSource2.Mute = !isMusicEnabled;
        preferences.Set(MusicSettingKey, isMusicEnabled ? 1 : 0);
        preferences.Save();
        OnMusicToggled?.Invoke(isMusicEnabled);
        if (isMusicEnabled && !activeAudioSource.IsPlaying && activeAudioSource.Clip is not null)
            activeAudioSource.Play();
        return isMusicEnabled;
    }

    // ---- Music

    /// Fades to this music. A negative volume keeps the one in force.
    public void PlayMusic(AudioClip? audioClip, float volume)
    {
        if (audioClip is null)
            return;
        if (volume >= 0)
            Volume = volume;
        if (activeAudioSource.Clip == audioClip)
        {
            if (fade is not { IsRunning: true })
                activeAudioSource.Volume = Volume;
        }
        else if (IsMusicEnabled())
            StartNewMusic(audioClip);
        else
            // Heard as soon as music is switched on.
            (activeAudioSource.Clip, activeAudioSource.Volume) = (audioClip, Volume);
    }

    public void PlayDefault() => PlayMusic(defaultClip, defaultVolume);

    /// Plays at once if the default music was playing; special music goes on until PlayDefault.
    public void SetNewDefault(AudioClip? clip, float volume)
    {
        var playingDefault = activeAudioSource.Clip is null || activeAudioSource.Clip == defaultClip;
        wasDefault = playingDefault || defaultClip is null;
        (defaultClip, defaultVolume) = (clip, volume);
        if (playingDefault)
            PlayMusic(clip, volume);
    }

    AudioSource Other => activeAudioSource == audioSource1 ? audioSource2 : audioSource1;

    /// A fade that is interrupted leaves two pieces playing: the louder one makes way from where it is, unless the other is wanted again.
    void StartNewMusic(AudioClip audioClip)
    {
        fade?.Stop();
        var (old, next) = (activeAudioSource, Other);
        if (next.IsPlaying && next.Clip != audioClip && next.Volume > old.Volume)
            (old, next) = (next, old);
        activeAudioSource = next;
        fade = Run(Fade(old, next, audioClip, wasDefault && audioClip == defaultClip ? DefaultMusicChangeCurve : MusicActionCurve));
    }

    IEnumerator<Wait> Fade(AudioSource old, AudioSource next, AudioClip audioClip, Curve curve)
    {
        if (next.Clip != audioClip || !next.IsPlaying)
        {
            next.Clip = audioClip;
            next.StartTime = 0;
            next.Volume = 0;
            next.Play();
        }
        var (volumeBefore, oldVolumeBefore) = (next.Volume, old.Volume);
        for (var timer = 0f; timer < curve.Length;)
        {
            timer += Time.UnscaledDelta;
            var share = curve.Evaluate(timer);
            next.Volume = volumeBefore + (Volume - volumeBefore) * share;
            old.Volume = oldVolumeBefore * (1 - share);
            yield return Wait.Frame;
        }
        next.Volume = Volume;
        old.Volume = 0;
        old.Stop();
    }
}
