using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Hosting;
using Cloudlift.Engine.Scene;
using Cloudlift.Engine.Sound;
using Cloudlift.Engine.Sound.Events;

namespace Cloudlift.Engine.Tests;

public sealed class SoundControllerTests : IDisposable
{
    readonly TestFolder content = new();
    readonly HeadlessHost game;
    readonly Mixer mixer = new("Board", "Interface");
    readonly SoundController controller = new();

    public SoundControllerTests()
    {
        game = new HeadlessHost(content: content.Folder);
        game.Stage.Place(new SceneObject("Sounds", controller));
    }

    public void Dispose()
    {
        game.Dispose();
        content.Dispose();
    }

    static SoundEventAsset Event(string name, int priority = 127, string output = "Board") => new(name) { Priority = priority, Output = output };

    static AudioClipGroupAsset Clips(params float[] seconds) => new("clips") { Clips = [.. seconds.Select((s, i) => AudioClip.Silence($"{i}", s))] };

    SoundEventAsset[] Activate(params SoundEventAsset[] events)
    {
        controller.AddPreset(new AudioPresetAsset("test") { Mixer = mixer, Bindings = [.. events.Select(e => new SoundEventBinding(e, Clips(2)))] });
        return events;
    }

    string Heard => string.Join(" ", controller.Active.Where(s => s.Source is { IsPlaying: true }).Select(s => s.Type.Name).Order());

    [Fact]
    public void Six_sounds_fit_on_an_output_of_five_and_a_seventh_only_if_it_outranks_one()
    {
        var events = Activate([.. "abcdefg".Select(n => Event($"{n}")), Event("loud", priority: 200), Event("window", output: "Interface")]);
        foreach (var sound in events[..7])
            sound.Invoke();
        Assert.Equal("a b c d e f", Heard);
        events[8].Invoke();
        Assert.Equal("a b c d e f window", Heard);
        events[7].Invoke();
        Assert.Equal("b c d e f loud window", Heard);
    }

    [Fact]
    public void When_a_sound_ends_one_that_waited_and_outranks_it_goes_on_where_it_would_be()
    {
        var events = Activate([.. "abcdef".Select(n => Event($"{n}")), Event("waits"), Event("low", priority: 10)]);
        var loop = events[0].Set();
        foreach (var sound in events[1..7])
            sound.Invoke();
        loop.Clear();
        Assert.Equal("b c d e f", Heard);
        loop = events[7].Set();
        game.Step(0.5f);
        loop.Clear();
        Assert.Equal("b c d e f waits", Heard);
        Assert.Equal(0.5f, controller.Active.Single(s => s.Type.Name == "waits").Source!.StartTime, 2);
        game.Run(3);
        Assert.Empty(controller.Active);
    }

    [Fact]
    public void Every_source_goes_back_exactly_once()
    {
        var events = Activate([.. Enumerable.Range(0, 12).Select(i => Event($"{i}", priority: i))]);
        for (var round = 0; round < 20; round++)
        {
            foreach (var sound in events)
                sound.Invoke();
            game.Run(0.37f);
        }
        game.Run(4);
        var sources = controller.Object.CollectBelow<AudioSource>();
        Assert.All(sources, s => Assert.False(s.Object.Active));
        Assert.InRange(sources.Count, 1, 8);
        foreach (var sound in events)
            sound.Invoke();
        var playing = controller.Active.Where(s => s.Source is not null).Select(s => s.Source).ToArray();
        Assert.Equal(playing.Length, playing.Distinct().Count());
    }

    [Fact]
    public void Quick_repeats_are_dropped_and_a_cascade_climbs_when_its_pause_is_longer_than_that()
    {
        var sound = new SoundEventAsset("Collect") { Output = "Board", CutoffDelay = 0.05f, CascadeResetDelay = 0.5f };
        controller.AddPreset(new AudioPresetAsset("test") { Mixer = mixer, Bindings = [new(sound, Clips(1, 1.1f, 1.2f))] });
        var clips = new List<string>();
        void Fire()
        {
            sound.Invoke();
            clips.Add(controller.Active.MaxBy(s => s.EventId.Instance)!.Source?.Clip!.Name ?? "-");
        }
        Fire();
        game.Step(0.02f);
        Fire();
        for (var i = 0; i < 3; i++)
        {
            game.Step(0.1f);
            Fire();
        }
        game.Step(0.6f);
        Fire();
        Assert.Equal("0 - 1 2 2 0", string.Join(" ", clips));
    }

    [Fact]
    public void A_dropped_repeat_takes_no_place_that_comes_free_later()
    {
        var events = Activate(Event("match"), Event("low", priority: 10));
        events[0].Invoke();
        events[0].Invoke();
        events[1].Set().Clear();
        Assert.Equal("match", Heard);
        Assert.Single(controller.Active, s => s.Source is not null);
    }

    [Fact]
    public void When_a_scene_goes_its_loops_stop_and_the_rest_rings_out()
    {
        var events = Activate(Event("curtain"), Event("hum"));
        events[0].Invoke();
        events[1].Set();
        controller.ClearAllPresets();
        Assert.Equal("curtain", Heard);
        game.Run(2.1f);
        Assert.Empty(controller.Active);
    }

    [Fact]
    public void Muted_short_and_unbound_sounds_stay_silent()
    {
        var (muted, tooShort, stranger) = (Event("muted"), Event("short"), Event("stranger"));
        controller.AddPreset(new AudioPresetAsset("test") { Mixer = mixer, Bindings = [new(muted, Clips(2), Mute: true), new(tooShort, Clips(0.25f))] });
        muted.Invoke();
        tooShort.Invoke();
        Assert.Equal("", Heard);
        stranger.Invoke();
        Activate(stranger);
        controller.ClearAllPresets();
        using var log = Log.Capture();
        stranger.Invoke();
        Assert.Contains("SoundController: No binding for [SOUND EVENT] stranger Out => Board", Assert.Single(log.Errors));
    }

    [Fact]
    public void The_switch_survives_a_restart_and_a_loop_can_be_stopped_while_it_is_off()
    {
        var sound = Activate(Event("hum"))[0];
        var loop = sound.Set();
        game.Run(5);
        Assert.Equal("hum", Heard);
        Assert.False(controller.ToggleSound());
        loop.Clear();
        Assert.Equal("", Heard);
        sound.Invoke();
        Assert.Empty(controller.Active);

        var next = new SoundController();
        game.Stage.Place(new SceneObject("Next", next));
        Assert.False(next.IsSoundEnabled());
    }
}
