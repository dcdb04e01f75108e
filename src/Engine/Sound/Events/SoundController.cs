using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Pools;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Sound.Events;

/// Hears the sound events of the active presets and gives each a clip, a source and a place on its output.
public sealed class SoundController : Component, ILateUpdated
{
    const string SoundSettingKey = "soundEnabled";

    [Inject] readonly Preferences preferences = null!;
    [Inject(Optional = true)] readonly ISoundDevice? device = null;

    readonly List<AudioPresetAsset> presets = [];
    readonly Dictionary<SoundEventAsset, RuntimeSoundEventBinding> bindings = [];

    // Searched in the order of its slots, in which a new sound takes the place freed last.
    readonly Dictionary<SoundEventId, RuntimeSoundEvent> active = [];
    readonly List<RuntimeSoundEvent> eventsBuffer = [];
    readonly Stack<RuntimeSoundEvent> ended = [];
    PrefabsPool sourcePool = null!;
    bool isSoundEnabled = true, isLoaded;

    /// Says whether sound is on now.
    public event Action<bool>? OnSoundToggled;

    public IReadOnlyCollection<RuntimeSoundEventBinding> Bindings => bindings.Values;

    /// Grows with each preset that comes into force, so that others see when to look at the bindings again.
    public int PresetStateId { get; private set; }

    /// Everything that sounds or waits to.
    public IReadOnlyCollection<RuntimeSoundEvent> Active => active.Values;

    // ---- The player's switch

    public bool IsSoundEnabled()
    {
        if (!isLoaded)
        {
            isLoaded = true;
            isSoundEnabled = preferences.GetInt(SoundSettingKey, 1) > 0;
        }
        return isSoundEnabled;
    }

    public bool ToggleSound()
    {
        isSoundEnabled = !isSoundEnabled;
        preferences.Set(SoundSettingKey, isSoundEnabled ? 1 : 0);
        preferences.Save();
        OnSoundToggled?.Invoke(isSoundEnabled);
        return isSoundEnabled;
    }

    // ---- Presets

    /// Its events are heard from now on. One that is active already only has its outputs looked up again.
    /// <param name="ahead">decodes the beginnings of its clips now, while the scene is being built, so that no first sound comes late: for what answers a touch</param>
    public void AddPreset(AudioPresetAsset preset, bool ahead = true)
    {
        if (presets.Contains(preset))
        {
            foreach (var binding in preset.Bindings)
                if (bindings.TryGetValue(binding.SoundEvent, out var known))
                    known.ResolveOutput();
            return;
        }
        foreach (var binding in preset.Bindings)
        {
            bindings[binding.SoundEvent] = new RuntimeSoundEventBinding(binding, preset, Stage);
            binding.SoundEvent.UnsubscribeAll();
            binding.SoundEvent.Subscribe(HandleSoundEvent);
            if (ahead)
                foreach (var clip in binding.ClipGroup.Clips)
                    device?.Prepare(clip);
        }
        presets.Add(preset);
        if (preset.Snapshot is { } snapshot)
            preset.Mixer?.Apply(snapshot);
        PresetStateId++;
    }

    /// Nothing is known any more. What loops is silent; what ends by itself rings out, also over the next scene.
    public void ClearAllPresets()
    {
        eventsBuffer.Clear();
        foreach (var sound in active.Values)
            if (!sound.Auto || sound.Source is null)
                eventsBuffer.Add(sound);
        foreach (var sound in eventsBuffer)
            Forget(sound);
        bindings.Clear();
        presets.Clear();
    }

    // ---- Life

    protected override void Created() => sourcePool = Get<PrefabsPool>() ?? Object.Add<PrefabsPool>();

    /// Takes away what has ended, and gives its place to what waits.
    public void LateUpdate()
    {
        eventsBuffer.Clear();
        foreach (var sound in active.Values)
            if (sound.IsCompleted(Time.UnscaledNow))
                eventsBuffer.Add(sound);
        foreach (var sound in eventsBuffer)
            End(sound);
    }

    // ---- Events

    void HandleSoundEvent(SoundEventArgs args)
    {
        // What loops can always be stopped; only new sounds need the switch.
        if (args.Status && !IsSoundEnabled())
            return;
        if (!bindings.TryGetValue(args.Asset, out var binding))
            Log.Error($"{Time.Frame}. SoundController: No binding for {args.Asset}!");
        else if (args.Status)
            Start(args, binding);
        else if (active.TryGetValue(args.EventId, out var sound))
            End(sound);
    }

    void Start(SoundEventArgs args, RuntimeSoundEventBinding binding)
    {
        var sound = (ended.TryPop(out var used) ? used : new()).Begin(args, binding, Time.UnscaledNow);
        if (MaySound(sound))
            Play(sound);
        // Also when it is not heard: repeats are counted from it, and one that found no place may take over one that is freed soon.
        active[sound.EventId] = sound;
    }

    bool MaySound(RuntimeSoundEvent sound)
    {
        if (sound.Binding.IsMuted)
            return false;
        var onOutput = 0;
        foreach (var other in active.Values)
        {
            if (other.Type == sound.Type && Time.UnscaledNow - other.Timestamp < sound.Type.CutoffDelay)
                return false;
            if (other.Source is not null && other.Type.Output == sound.Type.Output)
                onOutput++;
        }
        sound.Waits = onOutput > sound.Binding.Preset.OutputCapacity && !Replace(sound);
        return !sound.Waits;
    }

    /// Silences the first that may be replaced.
    bool Replace(RuntimeSoundEvent sound)
    {
        foreach (var other in active.Values)
            if (CanReplace(sound, other))
            {
                Forget(other);
                return true;
            }
        return false;
    }

    static bool CanReplace(RuntimeSoundEvent candidate, RuntimeSoundEvent sounding) =>
        sounding.Source is not null
        && sounding.Type != candidate.Type
        && sounding.Binding.Output == candidate.Binding.Output
        && sounding.Type.Priority < candidate.Type.Priority;

    void Play(RuntimeSoundEvent sound)
    {
        sound.Waits = false;
        var (binding, type) = (sound.Binding, sound.Type);
        var index = binding.NextClip();
        if (index < 0)
            return;
        var clip = binding.ClipGroup.Clips[index];
        var late = (float)(Time.UnscaledNow - sound.Timestamp);
        if (clip.Length - late <= type.MinimumPlayTime)
            return;
        var source = sourcePool.Alloc(binding.Preset.Prefab, Object).Need<AudioSource>();
        source.Loop = !sound.Auto;
        source.Volume = sound.Volume * type.Volume * binding.ClipGroup.GetVolume(index);
        source.Output = binding.Output;
        source.Priority = type.Priority;
        source.Clip = clip;
        // One that had to wait is as far into its clip as if it had begun when it was fired.
        source.StartTime = late < Time.UnscaledDelta ? 0 : late;
        source.Play();
        (sound.Source, sound.ClipIndex) = (source, index);
    }

    void End(RuntimeSoundEvent sound)
    {
        if (FindSuccessor(sound) is { } successor)
            Play(successor);
        Forget(sound);
    }

    void Forget(RuntimeSoundEvent sound)
    {
        GiveBackSource(sound);
        if (active.Remove(sound.EventId))
            ended.Push(sound);
    }

    /// The last of those waiting that would have been allowed to replace it.
    RuntimeSoundEvent? FindSuccessor(RuntimeSoundEvent ending)
    {
        RuntimeSoundEvent? last = null;
        foreach (var waiting in active.Values)
            if (waiting.Waits && !waiting.IsCompleted(Time.UnscaledNow) && CanReplace(waiting, ending))
                last = waiting;
        return last;
    }

    void GiveBackSource(RuntimeSoundEvent sound)
    {
        if (sound.Source is not { } source)
            return;
        source.Clip = null;
        sourcePool.Free(source);
        sound.Source = null;
    }
}
