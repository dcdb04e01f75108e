using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Hosting;
using Cloudlift.Engine.Scene;
using Cloudlift.Engine.Sound;
using Cloudlift.Engine.Sound.Music;

namespace Cloudlift.Engine.Tests;

public sealed class MusicControllerTests : IDisposable
{
    static readonly AudioClip Calm = AudioClip.Silence("calm", 60), Lively = AudioClip.Silence("lively", 60), Storm = AudioClip.Silence("storm", 60);

    readonly TestFolder content = new();
    readonly HeadlessHost game;
    readonly MusicController music;

    public MusicControllerTests()
    {
        game = new HeadlessHost(content: content.Folder);
        music = Open();
    }

    public void Dispose()
    {
        game.Dispose();
        content.Dispose();
    }

    MusicController Open()
    {
        var opened = new MusicController { DefaultMusicChangeCurve = Curve.Line(0, 1, 2), MusicActionCurve = Curve.Line(0, 1, 1) };
        game.Stage.Container.Bind(opened);
        game.Stage.Place(new SceneObject("Music", opened));
        return opened;
    }

    /// What is heard and how loud, such as "calm 0.5, lively 0.5".
    string Heard => string.Join(", ", music.Object.CollectBelow<AudioSource>()
        .Where(s => s is { IsPlaying: true, Mute: false, Volume: > 0.001f }).OrderBy(s => s.Clip!.Name).Select(s => FormattableString.Invariant($"{s.Clip!.Name} {s.Volume:0.0}")));

    [Fact]
    public void Music_fades_into_the_next_also_while_the_game_is_paused()
    {
        music.SetNewDefault(Calm, 1);
        game.Run(3);
        Assert.Equal("calm 1.0", Heard);
        game.Stage.Time.Scale = 0;
        music.SetNewDefault(Lively, 1);
        game.Run(1);
        Assert.Equal("calm 0.5, lively 0.5", Heard);
        game.Run(1.1f);
        Assert.Equal("lively 1.0", Heard);
    }

    [Fact]
    public void An_interrupted_fade_goes_on_from_what_is_heard()
    {
        music.SetNewDefault(Calm, 1);
        game.Run(3);
        music.PlayMusic(Storm, 1);
        game.Run(0.3f);
        Assert.Equal("calm 0.7, storm 0.3", Heard);
        music.PlayMusic(Lively, 1);
        game.Step();
        Assert.Equal("calm 0.7, lively 0.0", Heard);
        game.Run(0.3f);
        Assert.Equal("calm 0.5, lively 0.3", Heard);
        // Wanted again, a piece goes on where it is.
        music.PlayDefault();
        game.Step();
        Assert.Equal("calm 0.5, lively 0.3", Heard);
        game.Run(2.1f);
        Assert.Equal("calm 1.0", Heard);
    }

    [Fact]
    public void Special_music_goes_on_until_the_default_is_asked_for()
    {
        music.SetNewDefault(Calm, 0.4f);
        game.Run(3);
        music.PlayMusic(Storm, 0.8f);
        game.Run(1.1f);
        music.SetNewDefault(Lively, 0.2f);
        game.Run(1.1f);
        Assert.Equal("storm 0.8", Heard);
        music.PlayMusic(Storm, -1);
        Assert.Equal("storm 0.8", Heard);
        music.PlayMusic(Storm, 0.5f);
        Assert.Equal("storm 0.5", Heard);
        music.PlayDefault();
        game.Run(1.1f);
        Assert.Equal("lively 0.2", Heard);
    }

    [Fact]
    public void Switched_off_it_only_remembers_what_to_play_and_the_switch_survives_a_restart()
    {
        Assert.False(music.ToggleSound());
        music.SetNewDefault(Calm, 0.3f);
        game.Run(1);
        Assert.Equal("", Heard);
        Assert.False(Open().IsMusicEnabled());
        Assert.True(music.ToggleSound());
        Assert.Equal("calm 0.3", Heard);
    }

    [Fact]
    public void Each_scene_gets_the_next_piece()
    {
        var pieces = new List<string>();
        for (var i = 0; i < 5; i++)
        {
            game.Stage.Place(new SceneObject("Starter", new OrderedMusicStarter { AudioClips = [Calm, Lively, Storm] }));
            game.Step();
            pieces.Add(music.Current!.Name);
        }
        Assert.Equal("calm lively storm calm lively", string.Join(" ", pieces));
    }
}
