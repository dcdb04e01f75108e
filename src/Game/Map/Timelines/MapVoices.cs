using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Engine.Sound;
using Cloudlift.Engine.Sound.Music;
using Cloudlift.Game.Map.Ground;

namespace Cloudlift.Game.Map.Timelines;

/// Music that scenes and puzzles play in place of the island's own. The voices of the lullaby sound together, everything else alone;
/// when nothing is left to hear, the island's music comes back.
public sealed class MapVoices : Component, IUpdated
{
    const string Choir = "lullaby_";
    const float ComesBack = 2.5f, MakesWay = 0.8f, Volume = 0.6f;

    /// These end by themselves.
    static readonly string[] pieces = ["lamp_end", "good_night", "hiccups"];

    [Inject] readonly IResourceManager resourceManager = null!;
    [Inject] readonly MusicController music = null!;
    [Inject] readonly Mixer mixer = null!;
    [Inject] readonly BackSounds backSounds = null!;

    readonly Dictionary<string, Voice> byName = [];
    readonly List<Voice> voices = [];
    Level island = new(1), air = new(1);

    /// How loud the island's music may come back: a scene can want silence after the last voice.
    float islandAllowed = 1;

    /// A loudness on its way to another.
    struct Level(float now)
    {
        float goal = now, speed;

        public float Now { get; private set; } = now;

        public void Go(float to, float seconds)
        {
            (goal, speed) = (to, seconds > 0 ? Math.Abs(to - Now) / seconds : float.PositiveInfinity);
            if (seconds <= 0)
                Now = to;
        }

        public void Step(float delta) => Now = Now < goal ? Math.Min(goal, Now + speed * delta) : Math.Max(goal, Now - speed * delta);
        public readonly bool IsSilent => Now <= 0 && goal <= 0;
    }

    sealed class Voice(AudioSource source)
    {
        public readonly AudioSource Source = source;
        public Level Level = new(0);
        public bool IsWanted;

        /// Seconds into it, when somebody has said so.
        public float? From;
    }

    /// To this loudness within so many seconds; one that is silent begins. From: seconds into it.
    public void Play(string name, float volume = 1, float seconds = 0, float? from = null)
    {
        var voice = Find(name);
        if (volume > 0)
        {
            if (from != null || !voice.IsWanted)
            {
                (voice.From, voice.IsWanted) = (from, true);
                Start(name, voice);
            }
            if (!name.StartsWith(Choir, StringComparison.Ordinal))
                foreach (var (other, sounding) in byName)
                    if (other != name)
                        sounding.Level.Go(0, Math.Max(seconds, MakesWay));
            island.Go(0, Math.Max(seconds, MakesWay));
        }
        voice.Level.Go(volume, seconds);
    }

    /// All that is heard at this moment; what begins later isn't meant.
    public void FadeAll(float volume, float seconds)
    {
        foreach (var voice in voices)
            if (!voice.Level.IsSilent)
                voice.Level.Go(volume, seconds);
        islandAllowed = volume;
        if (!IsAnythingWanted)
            island.Go(volume, seconds);
        air.Go(volume, seconds);
    }

    /// The scene is over: what ends by itself may do so.
    public void LetGo()
    {
        foreach (var (name, voice) in byName)
            if (Array.IndexOf(pieces, name) < 0)
                voice.Level.Go(0, ComesBack);
        islandAllowed = 1;
        air.Go(1, ComesBack);
        if (!IsAnythingWanted)
            island.Go(1, ComesBack);
    }

    /// Read before they are needed.
    public void Prepare(string name) => Find(name);

    bool IsAnythingWanted
    {
        get
        {
            foreach (var voice in voices)
                if (voice.IsWanted)
                    return true;
            return false;
        }
    }

    Voice Find(string name)
    {
        if (byName.TryGetValue(name, out var known))
            return known;
        var voice = new Voice(new AudioSource { Output = mixer.FindGroup("Music"), Priority = 254, Loop = Array.IndexOf(pieces, name) < 0, Volume = 0 });
        Object.Add(new SceneObject(name, voice.Source));
        voices.Add(voice);
        byName.Add(name, voice);
        resourceManager.LoadMusicAsset(name, clip =>
        {
            voice.Source.Clip = clip.Instance;
            if (voice.IsWanted)
                Start(name, voice);
        });
        return voice;
    }

    /// As soon as it is read.
    void Start(string name, Voice voice)
    {
        if (voice.Source.Clip is null)
            return;
        voice.Source.StartTime = voice.From ?? WhereOthersAre(name);
        voice.Source.Play();
    }

    /// A voice of the choir falls in with those that sing already.
    float WhereOthersAre(string name)
    {
        if (name.StartsWith(Choir, StringComparison.Ordinal))
            foreach (var (other, singing) in byName)
                if (other != name && singing.Source.IsPlaying && other.StartsWith(Choir, StringComparison.Ordinal))
                    return singing.Source.Position;
        return 0;
    }

    void IUpdated.Update()
    {
        var isHeard = music.IsMusicEnabled();
        for (var i = 0; i < voices.Count; i++)
        {
            var voice = voices[i];
            voice.Level.Step(Time.UnscaledDelta);
            voice.Source.Volume = voice.Level.Now * Volume;
            voice.Source.Mute = !isHeard;
            if (voice.IsWanted && (voice.Level.IsSilent || voice.Source is { Clip: not null, IsPlaying: false }))
            {
                voice.IsWanted = false;
                voice.Source.Stop();
                if (!IsAnythingWanted)
                    island.Go(islandAllowed, ComesBack);
            }
        }
        island.Step(Time.UnscaledDelta);
        air.Step(Time.UnscaledDelta);
        if (music.Presence != island.Now)
            music.Presence = island.Now;
        if (backSounds.Presence != air.Now)
            backSounds.Presence = air.Now;
    }

    /// Music goes on in the next scene of the program.
    protected override void Destroyed() => music.ComeBack();
}
