using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Hosting;
using Cloudlift.Engine.Sound;
using Cloudlift.Engine.Sound.Events;

namespace Cloudlift.Game.Tests.Core;

/// The game's own presets, as designers write them.
public sealed class SoundContentTests : IDisposable
{
    readonly HeadlessHost game = new();

    public SoundContentTests() => CoreInstaller.Install(game.Stage.Container);

    public void Dispose() => game.Dispose();

    AudioPresetAsset Load(string name)
    {
        Resource<AudioPresetAsset>? preset = null;
        game.Stage.Container.Get<IResourceManager>().LoadAudioPreset(name, found => preset = found);
        return preset!.Instance!;
    }

    [Fact]
    public void Every_sound_that_code_can_fire_has_an_answer_and_no_preset_names_one_that_nobody_fires()
    {
        static IEnumerable<string> Names<T>() where T : struct, Enum => Enum.GetNames<T>().Where(n => n != "None").Order();
        Assert.Equal(Names<Cloudlift.Game.Match3.M3SoundEvent>(), Load("board").Bindings.Select(b => b.SoundEvent.Name).Order());
        Assert.Equal(Names<GuiSoundEvents>(), Load(GuiSoundDispatcher.PresetName).Bindings.Select(b => b.SoundEvent.Name).Order());
    }

    [Theory]
    [InlineData("board")]
    [InlineData(GuiSoundDispatcher.PresetName)]
    [InlineData("map")]
    public void Every_clip_can_be_heard(string name)
    {
        var preset = Load(name);
        var faults = new List<string>();
        foreach (var (sound, group, _) in preset.Bindings)
        {
            foreach (var clip in group.Clips)
                if (clip.Length <= sound.MinimumPlayTime)
                    faults.Add($"{sound.Name}: {clip.Name} is {clip.Length:0.00} s long and never starts");
            if (preset.Mixer!.FindGroup(sound.Output) is null)
                faults.Add($"{sound.Name}: no output \"{sound.Output}\"");
            if (group is { SelectorType: AudioClipSelectorType.Ordered, Clips.Count: > 1 } && sound.CascadeResetDelay <= sound.CutoffDelay)
                faults.Add($"{sound.Name} never climbs: cascadeResetDelay must be longer than cutoffDelay");
        }
        foreach (var loop in preset.Loops.Values)
            foreach (var clip in loop.OnceClips.Append(loop.ContinuesClip!))
                if (clip.Length == 0)
                    faults.Add($"{loop.SoundEventKey}: {clip.Name} is missing");
        Assert.Empty(faults);
    }

    [Fact]
    public void Music_is_found_by_name()
    {
        AudioClip? music = null;
        game.Stage.Container.Get<IResourceManager>().LoadMusicAsset("map_1", found => music = found);
        Assert.InRange(music!.Length, 20, 600);
    }
}
