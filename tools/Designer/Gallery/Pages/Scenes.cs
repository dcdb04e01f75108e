using System.Globalization;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Map;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Objects;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Map.Timelines;
using Cloudlift.Game.Model;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Gallery.Pages;

/// A written scene with its line of time: `Designer page Scenes:winch`, or `Scenes:casting_off@Letterfall` on another of its islands.
/// `Scenes:winch+8` is for pictures and films that begin after eight seconds.
/// Arrows left and right go by a tenth of a second, up and down by a whole one; p stands still or goes on, r begins again.
/// When its file is saved it is read again, and the same moment shown.
sealed class Scenes(string scene = "winch") : IGalleryPage
{
    const float Quiet = 2.5f;

    [Inject] readonly AssetStore assets = null!;
    [Inject] readonly IGameLevel gameLevel = null!;

    string Name => scene.Split('@', '+')[0];
    float From => scene.Contains('+') ? float.Parse(scene.Split('+')[1], CultureInfo.InvariantCulture) : 0;
    SceneScript Read() => assets.Content.Exists(SceneScript.PathOf(Name))
        ? SceneScript.Parse(assets.Content.ReadText(SceneScript.PathOf(Name)), SceneScript.PathOf(Name))
        : throw new InvalidDataException($"There is no scene \"{Name}\", only {string.Join(", ", Directory.GetFiles(assets.Content.Resolve(SceneScript.Folder)).Select(Path.GetFileNameWithoutExtension).Order())}");

    public float SecondsToPicture => Quiet + (From > 0 ? From : 4);

    /// Two pictures a second, from its beginning to its end; of a long one fewer.
    public (float From, float Length, float Each) Film => (Quiet + From, Read().Length - From, 0.5f);

    public IEnumerable<SceneObject> Build()
    {
        var script = Read();
        var island = scene.Contains('@') ? scene.Split('@')[1].Split('+')[0] : script.Island.All[0];
        var name = $"map/{island}.json";
        var settings = GameLevelSettings.Parse(assets.Content.ReadText(name), name);
        gameLevel.GoToLevel(settings.GameLevel);
        yield return new SceneObject("Map", new LevelController(settings), new Stand(this, script));
        yield return DialogsController.Build();
    }

    sealed class Stand(Scenes page, SceneScript script) : Component, IUpdated
    {
        [Inject] readonly LevelController level = null!;
        [Inject] readonly CloudTilemapController clouds = null!;
        [Inject] readonly MapTimelineController timelines = null!;
        [Inject] readonly CameraController camera = null!;
        [Inject] readonly ObjectsController objects = null!;

        readonly SceneObject time = Value("", 30, Color.White);

        protected override void Created()
        {
            Object.Add(new SceneObject("Time", new Canvas { SortingOrder = Layers.Tutorial, TakesPointer = false }, time.At(Anchors.BottomLeft, 130, 50)));
            Object.Add(new WhenSaved(SceneScript.PathOf(page.Name), ReadAgain));
            level.OnAfterLevelLoaded += () =>
            {
                level.HideHud();
                var own = script.Script.Where(line => line.Clouds != null).Select(line => line.Clouds!.Value).DefaultIfEmpty(99).Min();
                clouds.OpenClouds(clouds.Regions.Where(region => region.Id - '0' < own).Select(region => region.Cells[0]));
                if (script.Script.FirstOrDefault(line => line.Camera is { IsCells: true })?.Camera?.Cells is [var first, ..])
                    camera.JumpToPosition(ExplorationTilePosition.CellCenterToWorld(first));
                // A scene without a camera plays where the player happens to look; here that is at its thing.
                else if (script.Script.All(line => line.Camera == null) && script.Script.FirstOrDefault(line => line.Thing != null)?.Thing is { Name: null } thing
                    && objects.Each().FirstOrDefault(mapObject => mapObject.LibId == thing.Number) is { } shown)
                    camera.Look(shown.Position, zoom: 2.4f);
                After(Quiet, Play);
            };
        }

        void Play() => timelines.Play(page.Name, script, Engine.Animation.ClipEnd.Hold);

        public void Update()
        {
            foreach (var window in Stage.Find("Windows")?.CollectBelow<Dialog>() ?? [])
                window.Close();
            foreach (var key in Stage.Input.Typed)
                Press(key);
            if (timelines.Current is { } playing)
                time.Need<Label>().Text = $"{page.Name}  {playing.Now:0.0} / {playing.Length:0}";
        }

        void Press(char key)
        {
            if (key == 'r')
                Play();
            if (timelines.Current is not { } playing)
                return;
            if (key == 'p')
                playing.Paused = !playing.Paused;
            if (key is '\u001c' or '\u001d' or '\u001e' or '\u001f')
                Look(playing.Now + key switch { '\u001c' => -0.1f, '\u001d' => 0.1f, '\u001e' => 1, _ => -1 });
        }

        void Look(float moment)
        {
            timelines.Current!.Paused = true;
            timelines.Current.Seek(moment);
        }

        void ReadAgain(string text)
        {
            script = SceneScript.Parse(text, SceneScript.PathOf(page.Name));
            var (moment, wasPaused) = (timelines.Current?.Now ?? 0, timelines.Current?.Paused == true);
            Play();
            Look(moment);
            timelines.Current!.Paused = wasPaused;
        }
    }
}
