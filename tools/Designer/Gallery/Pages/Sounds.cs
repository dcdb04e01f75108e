using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Engine.Sound;
using Cloudlift.Engine.Sound.Events;
using Cloudlift.Engine.Sound.Music;
using Cloudlift.Game;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Match3;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Gallery.Pages;

/// Plays each sound event, and shows what sounds on which output and what waits for a place.
sealed class Sounds : IGalleryPage
{
    [Inject] readonly Stage stage = null!;
    [Inject] readonly Preferences preferences = null!;

    readonly SoundController sounds = new();
    MusicController music = null!;
    int nextMusic;

    public float SecondsToPicture => 0.3f;

    public IEnumerable<SceneObject> Build()
    {
        var resources = stage.Container.Get<IResourceManager>();
        music = new MusicController { Output = stage.Container.Get<Mixer>().FindGroup("Music") };
        stage.SceneContainer.Bind(sounds);
        stage.SceneContainer.Bind(music);

        yield return new SceneObject("Camera", new Camera { Background = Color.Parse("#8fd3f4") });
        yield return new SceneObject("Sounds", sounds, music, new GuiSoundDispatcher(), new Match3SoundDispatcher());

        AudioPresetAsset? board = null, gui = null, map = null;
        resources.LoadAudioPreset("board", found => board = found);
        resources.LoadAudioPreset(GuiSoundDispatcher.PresetName, found => gui = found);
        resources.LoadAudioPreset("map", found => map = found);

        yield return new SceneObject("Canvas", new Canvas(),
            new SceneObject("Page", Area.Fill(24), new Row { Spacing = 24, Stretch = true },
                Column(
                    List(1190, 880, Value("Map"), Events(map, 5), Value("Board"), Events(board, 5), Value("Interface"), Events(gui, 5)),
                    Row(Button("Next music", PlayNextMusic), Switch("icon_music", preferences.GetInt("musicEnabled", 1) > 0, _ => music.ToggleSound()),
                        Switch("icon_sound", preferences.GetInt("soundEnabled", 1) > 0, _ => sounds.ToggleSound()), Switch("icon_pause", false, paused => stage.Time.Scale = paused ? 0 : 1))),
                Panel("Playing", 620, 1000, Value("", Style.Small).Sized(560, 900).As(out Label playing)).Grow()),
            new SceneObject("Monitor", new Monitor(sounds, music, playing), new Volley(sounds, board, map)));
    }

    static SceneObject Events(AudioPresetAsset? preset, int columns)
    {
        var grid = new SceneObject("Events", new Area { Fit = Fit.Both }, new Grid(225, 52) { Columns = columns, Spacing = 8 });
        foreach (var binding in preset?.Bindings ?? [])
            grid.Add(new SceneObject(binding.SoundEvent.Name, new Area(),
                new Picture("interface/rounded") { Color = Color.Parse("#fff3dc") },
                new Label(binding.SoundEvent.Name) { FontSize = 24, Color = Style.Ink },
                new Button(binding.SoundEvent.Invoke)));
        return grid;
    }

    void PlayNextMusic()
    {
        var files = Directory.GetFiles(stage.Container.Get<AssetStore>().Content.Resolve("sounds/music"), "*.ogg").Order().ToArray();
        if (files.Length > 0)
            stage.Container.Get<IResourceManager>().LoadMusicAsset(Path.GetFileNameWithoutExtension(files[nextMusic++ % files.Length]), found => music.PlayMusic(found, 0.5f));
    }

    /// Seven different events at once, for the page's picture: six are heard, the last one waits.
    sealed class Volley(SoundController sounds, AudioPresetAsset? board, AudioPresetAsset? map) : Component
    {
        static readonly M3SoundEvent[] Seven =
        [
            M3SoundEvent.CollectBox, M3SoundEvent.CollectRope, M3SoundEvent.CollectSand, M3SoundEvent.CollectBush,
            M3SoundEvent.CollectMist, M3SoundEvent.CollectWall, M3SoundEvent.CollectCookie,
        ];

        protected override void Started()
        {
            if (map is not null)
                sounds.AddPreset(map);
            if (board is null)
                return;
            sounds.AddPreset(board);
            foreach (var name in Seven)
                board.Find(name.ToString())?.Invoke();
        }
    }

    sealed class Monitor(SoundController sounds, MusicController music, Label label) : Component, IUpdated
    {
        protected override void Started() => label.Align = new(0, 1);

        public void Update()
        {
            var text = $"<b>Music</b>\n{music.Current?.Name ?? "-"}\n";
            foreach (var output in sounds.Active.GroupBy(s => s.Type.Output).OrderBy(g => g.Key))
            {
                text += $"\n<b>{output.Key}</b>: {output.Count(s => s.Source is not null)} sounding\n";
                foreach (var sound in output.Where(s => s.Source is not null || s.Waits))
                    text += sound.Source is { } source
                        ? $"{source.Clip?.Name}  {source.Position:0.0} s  ({source.Priority})\n"
                        : $"{sound.Type.Name}  waits\n";
            }
            label.Text = text;
        }
    }
}
