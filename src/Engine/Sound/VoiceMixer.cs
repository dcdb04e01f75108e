using System.Runtime.CompilerServices;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Engine.Sound;

/// Adds up the voices that play. The window's sound card asks it for samples from a thread of its own;
/// how files are decoded is the window's business too.
public sealed class VoiceMixer(Func<string, short[]> decode) : ISoundDevice
{
    /// Of what decoding returns and mixing yields: samples a second for left and right in turn.
    public const int Rate = 44100;
    public const int MaxVoices = 32;

    struct Voice
    {
        public int Id, Priority;
        public Task<short[]>? Samples;
        public long Position;
        public float Volume, HeardVolume;
        public bool Loop, Ends;
    }

    readonly Lock mixing = new();
    readonly Voice[] voices = new Voice[MaxVoices];

    /// Ahead, for as long as somebody has the clip; and when they were first heard, until the scene ends.
    readonly ConditionalWeakTable<AudioClip, Task<short[]>> prepared = [], heard = [];
    int ids;
    float loudness = 1;

    /// Everything fades out and stands still, until it goes on where it was.
    public bool IsResting { get; set; }

    public Task Prepare(AudioClip clip) => prepared.GetValue(clip, Decoded);

    public void GiveBack() => heard.Clear();

    public int Play(AudioClip clip, float from, bool loop, float volume, int priority)
    {
        if (clip.File is null)
            return 0;
        var samples = prepared.TryGetValue(clip, out var ready) ? ready : heard.GetValue(clip, Decoded);
        lock (mixing)
        {
            var free = -1;
            for (var i = 0; i < voices.Length && free < 0; i++)
                if (voices[i].Samples is null)
                    free = i;
            if (free < 0)
            {
                free = 0;
                for (var i = 1; i < voices.Length; i++)
                    if (voices[i].Priority < voices[free].Priority)
                        free = i;
                if (voices[free].Priority > priority)
                    return 0;
            }
            voices[free] = new Voice
            {
                Id = ++ids, Priority = priority, Samples = samples, Loop = loop, Volume = volume,
                Position = (long)(Math.Max(from, 0) * Rate) * 2,
                // A start in the middle fades in from silence, or it would click.
                HeardVolume = from > 0 ? 0 : volume,
            };
            return ids;
        }
    }

    public void SetVolume(int voice, float volume)
    {
        lock (mixing)
            for (var i = 0; i < voices.Length; i++)
                if (voices[i].Id == voice)
                    voices[i].Volume = volume;
    }

    /// Dies away within a quarter of a second, as things do; its place is free for whoever needs it.
    public void Stop(int voice)
    {
        lock (mixing)
            for (var i = 0; i < voices.Length; i++)
                if (voices[i].Id == voice)
                    (voices[i].Volume, voices[i].Ends, voices[i].Priority) = (0, true, -1);
    }

    /// Fills the span with left and right samples in turn.
    public void Mix(Span<float> into)
    {
        into.Clear();
        if (IsResting && loudness <= 0)
            return;
        lock (mixing)
            for (var i = 0; i < voices.Length; i++)
                if (voices[i].Samples is { IsCompleted: true } samples && !Add(ref voices[i], samples.Result, into))
                    voices[i] = default;
        // Loud moments are rounded off instead of being cut.
        foreach (ref var sample in into)
            if (sample is > 0.8f or < -0.8f)
                sample = MathF.CopySign(1 - 0.2f / (1 + (MathF.Abs(sample) - 0.8f) * 5), sample);
        if (IsResting || loudness < 1)
            Fade(into);
    }

    void Fade(Span<float> samples)
    {
        const float Step = 1f / (Rate / 2);
        for (var i = 0; i + 1 < samples.Length; i += 2)
        {
            loudness = Math.Clamp(loudness + (IsResting ? -Step : Step), 0, 1);
            samples[i] *= loudness;
            samples[i + 1] *= loudness;
        }
    }

    /// False when the voice has ended.
    static bool Add(ref Voice voice, short[] samples, Span<float> into)
    {
        if (samples.Length == 0)
            return false;
        if (voice.Loop)
            voice.Position %= samples.Length;
        // Volumes glide over 10 ms, so that changes make no clicks.
        var step = 1f / (Rate / (voice.Ends ? 4 : 100));
        var at = voice.Position;
        for (var i = 0; i + 1 < into.Length; i += 2)
        {
            if (at >= samples.Length)
            {
                if (!voice.Loop)
                    return false;
                at = 0;
            }
            if (voice.HeardVolume != voice.Volume)
            {
                voice.HeardVolume = voice.HeardVolume < voice.Volume
                    ? Math.Min(voice.HeardVolume + step, voice.Volume)
                    : Math.Max(voice.HeardVolume - step, voice.Volume);
                if (voice.Ends && voice.HeardVolume <= 0)
                    return false;
            }
            var volume = voice.HeardVolume / short.MaxValue;
            into[i] += samples[at] * volume;
            into[i + 1] += samples[at + 1] * volume;
            at += 2;
        }
        voice.Position = at;
        return !voice.Ends || voice.HeardVolume > 0;
    }

    Task<short[]> Decoded(AudioClip clip) => Task.Run(() =>
    {
        try { return clip.File is null ? [] : decode(clip.File); }
        catch (Exception failure)
        {
            Log.Error($"The sound {clip.File} cannot be played: {failure.Message}");
            return [];
        }
    });
}
