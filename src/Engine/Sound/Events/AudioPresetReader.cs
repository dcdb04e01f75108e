using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Assets;

namespace Cloudlift.Engine.Sound.Events;

/// Reads a preset as a designer writes it; docs/sounds.md shows how. Clips are named after their files in the folder
/// that is called like the preset, without ending.
public sealed class AudioPresetReader(Mixer mixer)
{
    public AudioPresetAsset Read(AssetFile file)
    {
        var text = new JsonFile().Parse<PresetText>(file.Text(), file.Name) ?? new PresetText();
        var name = Path.GetFileNameWithoutExtension(file.Name);
        var clips = new ClipFolder(file.Folder, Path.ChangeExtension(file.Name, null));
        var bindings = text.Events.Select(e => Bind(e.Key, e.Value, text.Defaults, clips)).ToArray();
        return new AudioPresetAsset(name)
        {
            Mixer = mixer,
            OutputCapacity = text.OutputCapacity,
            Snapshot = text.Outputs is { } outputs ? new MixerSnapshot(name, [.. outputs.Select(o => (o.Key, o.Value))]) : null,
            Solo = text.Solo is not { } solo ? null
                : bindings.FirstOrDefault(b => b.SoundEvent.Name == solo)?.SoundEvent
                    ?? throw new InvalidDataException($"{file.Name}: \"solo\" names no event of this preset: {solo}"),
            Bindings = bindings,
            Loops = text.Loops.ToDictionary(l => l.Key, l => ReadLoop(l.Key, l.Value, text.Defaults, clips)),
        };
    }

    SoundEventBinding Bind(string name, EventText own, EventText defaults, ClipFolder clips)
    {
        var asset = new SoundEventAsset(name);
        asset.CutoffDelay = own.CutoffDelay ?? defaults.CutoffDelay ?? asset.CutoffDelay;
        asset.MinimumPlayTime = own.MinimumPlayTime ?? defaults.MinimumPlayTime ?? asset.MinimumPlayTime;
        asset.CascadeResetDelay = own.CascadeResetDelay ?? defaults.CascadeResetDelay ?? asset.CascadeResetDelay;
        asset.Output = own.Output ?? defaults.Output ?? asset.Output;
        asset.Priority = own.Priority ?? defaults.Priority ?? asset.Priority;
        asset.Volume = own.Volume ?? defaults.Volume ?? asset.Volume;
        var group = new AudioClipGroupAsset(name)
        {
            Clips = clips.Find(own.Clips ?? clips.NamesFor(name)),
            SelectorType = own.Selector ?? defaults.Selector ?? AudioClipSelectorType.Ordered,
            VolumeOfClip = own.VolumeOfClips is [var first, var last] ? Curve.Line(first, last, 1) : Curve.Line(1, 1, 1),
        };
        return new SoundEventBinding(asset, group, own.Mute ?? defaults.Mute ?? false);
    }

    static AudioContinuesClipAsset ReadLoop(string name, LoopText own, EventText defaults, ClipFolder clips) => new(name)
    {
        ContinuesClip = clips.Find([own.Loop ?? name])[0],
        OnceClips = clips.Find(own.Clips),
        BreakTime = own.BreakTime,
        MixerOutput = own.Output ?? defaults.Output ?? "",
        Volume = own.Volume,
        OnceClipVolume = own.ClipVolume,
        Priority = own.Priority,
        SelectorType = own.Selector,
    };

    sealed class PresetText
    {
        public int OutputCapacity { get; set; } = 5;
        public Dictionary<string, float>? Outputs { get; set; }
        public string? Solo { get; set; }
        public EventText Defaults { get; set; } = new();
        public Dictionary<string, EventText> Events { get; set; } = [];
        public Dictionary<string, LoopText> Loops { get; set; } = [];
    }

    sealed class EventText
    {
        public string[]? Clips { get; set; }
        public AudioClipSelectorType? Selector { get; set; }
        public float[]? VolumeOfClips { get; set; }
        public float? CutoffDelay { get; set; }
        public float? MinimumPlayTime { get; set; }
        public float? CascadeResetDelay { get; set; }
        public string? Output { get; set; }
        public float? Volume { get; set; }
        public int? Priority { get; set; }
        public bool? Mute { get; set; }
    }

    sealed class LoopText
    {
        public string? Loop { get; set; }
        public string[] Clips { get; set; } = [];
        public float BreakTime { get; set; } = 5;
        public string? Output { get; set; }
        public float Volume { get; set; } = 1;
        public float ClipVolume { get; set; } = 1;
        public int Priority { get; set; } = 127;
        public AudioClipSelectorType Selector { get; set; } = AudioClipSelectorType.Ordered;
    }

    /// Events may share clips; each file is opened once.
    sealed class ClipFolder(Folder content, string folder)
    {
        readonly Dictionary<string, AudioClip> found = [];

        public AudioClip[] Find(string[] names) => [.. names.Select(Find)];

        /// NAME, or, when there are several, NAME_1, NAME_2 and so on.
        public string[] NamesFor(string name)
        {
            var count = 0;
            while (FileOf($"{name}_{count + 1}") is not null)
                count++;
            return count == 0 ? [name] : [.. Enumerable.Range(1, count).Select(i => $"{name}_{i}")];
        }

        AudioClip Find(string name)
        {
            if (!found.TryGetValue(name, out var clip))
                found[name] = clip = AudioClip.FromFile(content.Resolve(FileOf(name) ?? $"{folder}/{name}.ogg"));
            return clip;
        }

        string? FileOf(string name) => Array.Find([$"{folder}/{name}.ogg", $"{folder}/{name}.wav"], content.Exists);
    }
}
