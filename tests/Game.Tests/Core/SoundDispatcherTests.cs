using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Hosting;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Engine.Sound;
using Cloudlift.Engine.Sound.Events;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Core;

public sealed class SoundDispatcherTests : IDisposable
{
    readonly HeadlessHost game = new();
    readonly SoundController sounds = new();
    readonly Match3SoundDispatcher board = new();

    public SoundDispatcherTests()
    {
        CoreInstaller.Install(game.Stage.Container);
        game.Stage.Container.Bind(sounds);
        game.Stage.Place(new SceneObject("Sounds", sounds, board));
    }

    public void Dispose() => game.Dispose();

    static AudioPresetAsset Preset(params SoundEventAsset[] events) => new("test")
    {
        Bindings = [.. events.Select(e => new SoundEventBinding(e, new AudioClipGroupAsset(e.Name) { Clips = [AudioClip.Silence(e.Name, 3)] }))],
    };

    string Heard => string.Join(" ", sounds.Active.Where(s => s.Source is not null).Select(s => s.Type.Name).Order());

    [Fact]
    public void Board_events_find_their_sound_once_a_preset_has_it()
    {
        using var log = Log.Capture();
        board.Invoke(M3SoundEvent.Swipe);
        Assert.Contains("Match3SoundDispatcher: asset not found for Swipe.", Assert.Single(log.Errors));

        sounds.AddPreset(Preset(new SoundEventAsset(nameof(M3SoundEvent.Swipe)), new SoundEventAsset(nameof(M3SoundEvent.CollectBox))));
        board.Invoke(M3SoundEvent.Swipe);
        board.DispatchEventByComponent(ItemSheets.Kinds, ComponentType.Of<BoxItemComponent>());
        board.DispatchEventByComponent(ItemSheets.Kinds, ComponentType.Of<FlowerChipItemComponent>());
        Assert.Equal("CollectBox Swipe", Heard);
        Assert.True(board.Set(M3SoundEvent.Victory).IsEmpty);
        Assert.Single(log.Errors);
    }

    [Fact]
    public void An_entity_stops_its_own_loops_the_latest_first()
    {
        var hum = new SoundEventAsset(nameof(M3SoundEvent.BoomerangLoop)) { CutoffDelay = 0 };
        sounds.AddPreset(Preset(hum));
        var (plane, other) = (new Entity(1, 1), new Entity(2, 1));
        board.Set(plane, M3SoundEvent.BoomerangLoop);
        var first = sounds.Active.Single().EventId;
        board.Set(plane, M3SoundEvent.BoomerangLoop);
        game.Run(10);
        board.Clear(other, M3SoundEvent.BoomerangLoop);
        Assert.Equal("BoomerangLoop BoomerangLoop", Heard);
        board.Clear(plane, M3SoundEvent.BoomerangLoop);
        Assert.Equal(first, sounds.Active.Single().EventId);
        board.Clear(plane, M3SoundEvent.BoomerangLoop);
        Assert.Equal("", Heard);

        using var log = Log.Capture();
        board.Clear(plane, M3SoundEvent.BoomerangLoop);
        Assert.Contains("Match3SoundDispatcher: not found", Assert.Single(log.Errors));
    }

    [Fact]
    public void Interface_sounds_come_and_go_with_their_scene()
    {
        var dispatcher = new GuiSoundDispatcher();
        game.Stage.Keep(sounds.Object);
        game.Open(new SceneDefinition("Map", () => [new SceneObject("Scene", dispatcher)]));
        using var log = Log.Capture();
        dispatcher.FireEvent(GuiSoundEvents.None);
        Assert.Empty(sounds.Active);
        dispatcher.FireEvent(GuiSoundEvents.WindowOpen);
        Assert.Equal("WindowOpen", Assert.Single(sounds.Active).Type.Name);
        Assert.Empty(log.Errors);
        dispatcher.Object.DestroyNow();
        Assert.Empty(sounds.Bindings);
    }

    [Fact]
    public void Switches_and_lists_click_as_buttons_do_but_not_when_sound_was_switched_off()
    {
        game.Stage.Keep(sounds.Object);
        var (sound, language) = (Widgets.Switch(true, _ => sounds.ToggleSound()), Widgets.DropDown(["English", "Русский"], 0));
        game.Open(new SceneDefinition("Settings", () => [new SceneObject("Scene", new GuiSoundDispatcher()), new SceneObject("Canvas", new Canvas(), sound, language)]));
        sound.Need<Switch>().Value = false;
        Assert.Equal("", Heard);
        sound.Need<Switch>().Value = true;
        Assert.Equal("ButtonClick", Heard);
        game.Run(1);
        Assert.Equal("", Heard);
        language.Need<DropDown>().Open();
        Assert.Equal("ButtonClick", Heard);
    }
}
