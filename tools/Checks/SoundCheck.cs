using System.Text.RegularExpressions;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Sound;
using Cloudlift.Engine.Sound.Events;
using Cloudlift.Game;
using Cloudlift.Game.Match3;

namespace Cloudlift.Checks;

/// Reads the sounds' presets as the game does, and looks whether each event has something to play and is ever heard.
sealed partial class SoundCheck
{
    const string Sounds = "sounds", Board = $"{Sounds}/board.jsonc", Interface = $"{Sounds}/{GuiSoundDispatcher.PresetName}.jsonc",
        Map = $"{Sounds}/{ExplorationSoundDispatcher.PresetName}.jsonc";

    readonly string file, text, clipFolder;
    readonly Mixer mixer = SoundAssets.NewMixer();
    readonly AudioPresetAsset preset;
    readonly LogCapture log;
    readonly List<Mistake> mistakes;

    /// As they are written: not every system takes "swipe" for "Swipe".
    readonly HashSet<string> clipFiles = [];

    public static IReadOnlyList<Mistake> Run(Folder content)
    {
        var mistakes = new List<Mistake>();
        string[] needed = [Board, Interface, Map];
        foreach (var file in needed.Union(Directory.GetFiles(content.Resolve(Sounds), "*.jsonc").Select(path => $"{Sounds}/{Path.GetFileName(path)}")).Order())
            if (content.Exists(file))
                mistakes.Look(file, () =>
                {
                    using var log = Log.Capture(); // of clips that can't be read
                    var text = content.ReadText(file);
                    try { new SoundCheck(content, file, text, log, mistakes).Check(); }
                    catch (InvalidDataException slip) when (!slip.Data.Contains("line"))
                    {
                        mistakes.Add(Mistake.In(file, text, text.IndexOf("\"solo\"", StringComparison.Ordinal), "\"solo\" names no event of this file"));
                    }
                });
            else
                mistakes.Add(new(file, 0, 0, "this file is missing: nothing of this part of the game would be heard"));
        return mistakes;
    }

    SoundCheck(Folder content, string file, string text, LogCapture log, List<Mistake> mistakes)
    {
        (this.file, this.text, this.log, this.mistakes, clipFolder) = (file, text, log, mistakes, Path.ChangeExtension(file, null));
        preset = new AudioPresetReader(mixer).Read(new(content, file));
        if (Directory.Exists(content.Resolve(clipFolder)))
            foreach (var clip in Directory.GetFiles(content.Resolve(clipFolder)))
                clipFiles.Add(Path.GetFileName(clip));
    }

    void Check()
    {
        foreach (var (output, _) in preset.Snapshot?.Volumes ?? [])
            CheckOutput("outputs", output);
        if (preset.Solo is { Name: var solo })
            Say("solo", solo, $"nothing but {solo} is heard as long as \"solo\" stands here", isNote: true);
        var known = file switch
        {
            Board => Enum.GetNames<M3SoundEvent>(),
            Interface => Enum.GetNames<GuiSoundEvents>(),
            _ => null,
        };
        foreach (var missing in known?.Except(preset.Bindings.Select(binding => binding.SoundEvent.Name)).Where(name => name != nameof(M3SoundEvent.None)) ?? [])
            Say("events", "events", $"the event \"{missing}\" is missing: the game fires it, and nothing would be heard");
        foreach (var binding in preset.Bindings)
        {
            if (known != null && !known.Contains(binding.SoundEvent.Name))
                Say(binding.SoundEvent.Name, binding.SoundEvent.Name, $"the game has no event \"{binding.SoundEvent.Name}\": nobody would hear it");
            else
            {
                if (binding.Mute || binding.SoundEvent.Volume <= 0)
                    Say(binding.SoundEvent.Name, binding.Mute ? "mute" : "volume", $"{binding.SoundEvent.Name} is silent as long as this stands here", isNote: true);
                Check(binding.SoundEvent, binding.ClipGroup);
            }
        }
        foreach (Match volumes in VolumesOfClips().Matches(text))
            if (volumes.Groups[1].Value.Split(',').Length != 2)
                mistakes.Add(Mistake.In(file, text, volumes.Index, "\"volumeOfClips\" is [at the first clip, at the last one]"));
        foreach (var (name, loop) in preset.Loops)
        {
            CheckClips(name, [loop.ContinuesClip!, .. loop.OnceClips]);
            CheckOutput(name, loop.MixerOutput);
        }
    }

    void Check(SoundEventAsset sound, AudioClipGroupAsset group)
    {
        var name = sound.Name;
        CheckOutput(name, sound.Output);
        if (sound.Priority is < 0 or > 255)
            Say(name, "priority", $"a priority goes from 0 to 255, and that of {name} is {sound.Priority}");
        if (group.Clips.Count == 0)
            Say(name, "clips", $"{name} has no clips: leave \"clips\" out, and it plays the file of its name");
        if (!CheckClips(name, group.Clips) || group.Clips.Count == 0)
            return;
        if (group.Clips.Max(clip => clip.Length) is > 0 and var longest && longest <= sound.MinimumPlayTime)
            Say(name, "minimumPlayTime", $"{name} is never heard: it lasts {longest:0.##} s, and \"minimumPlayTime\" wants more than {sound.MinimumPlayTime:0.##}");
        if (group is { SelectorType: AudioClipSelectorType.Ordered, Clips.Count: > 1 } && sound.CascadeResetDelay <= sound.CutoffDelay)
            Say(name, "cascadeResetDelay", $"only the first clip of {name} is ever heard: \"cascadeResetDelay\" ({sound.CascadeResetDelay:0.##}) has to be longer than \"cutoffDelay\" ({sound.CutoffDelay:0.##})");
    }

    /// False when one can't be heard.
    bool CheckClips(string name, IEnumerable<AudioClip> clips)
    {
        var before = mistakes.Count;
        foreach (var clip in clips.Distinct())
            if (!clipFiles.Contains($"{clip.Name}.ogg") && !clipFiles.Contains($"{clip.Name}.wav"))
                Say(name, clip.Name, clipFiles.Contains(clip.Name) ? $"clips are named without their ending: \"{Path.GetFileNameWithoutExtension(clip.Name)}\""
                    : clipFiles.FirstOrDefault(other => Path.GetFileNameWithoutExtension(other).Equals(clip.Name, StringComparison.OrdinalIgnoreCase)) is { } meant
                        ? $"there is no sound \"{clip.Name}\", but {clipFolder}/{meant}: small and large letters count"
                        : $"there is no sound {clipFolder}/{clip.Name}.ogg");
            else if (log.Errors.Any(error => error.Contains($"{Path.DirectorySeparatorChar}{clip.Name}.", StringComparison.Ordinal)))
                Say(name, clip.Name, $"{clipFolder}/{clip.Name} can't be played: save it as Ogg Vorbis or WAV");
        return mistakes.Count == before;
    }

    void CheckOutput(string name, string output)
    {
        if (output.Length > 0 && mixer.FindGroup(output) is null)
            Say(name, output, $"there is no output \"{output}\": Board, Interface, Map and Music are there");
    }

    /// Where the word stands behind the name or else among the defaults; at the name, when it isn't written at all.
    void Say(string name, string word, string reason, bool isNote = false)
    {
        var begin = Begin(name);
        var place = Find(begin) is >= 0 and var own ? own : Find(Begin("defaults"));
        mistakes.Add(Mistake.In(file, text, place < 0 ? begin : place, reason) with { IsNote = isNote });

        int Begin(string part) => Math.Max(0, text.IndexOf($"\"{part}\":", StringComparison.Ordinal));
        int Find(int from) => text.IndexOf($"\"{word}\"", from, (text.IndexOf('}', from) is >= 0 and var end ? end : text.Length) - from, StringComparison.Ordinal);
    }

    [GeneratedRegex(@"""volumeOfClips""\s*:\s*\[([^\]]*)\]")]
    private static partial Regex VolumesOfClips();
}
