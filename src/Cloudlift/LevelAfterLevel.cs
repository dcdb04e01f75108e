using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Engine.Sound.Music;
using Cloudlift.Game;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift;

/// Plays one level after the other while there is no map to come from: always the first one that was not won yet.
/// Deleting this file and its line in Program.cs takes it out again.
sealed class LevelAfterLevel : Component, IInstaller, ILevelSession, IMatch3Preferences
{
    const string WonSetting = "wonLevels";

    [Inject] readonly Board board = null!;
    [Inject] readonly IMissionEvents mission = null!;
    [Inject] readonly MusicController music = null!;
    [Inject] readonly IResourceManager resources = null!;
    [Inject] readonly Preferences preferences = null!;

    readonly SceneObject curtain = new("Curtain", Area.Fill(), new Group { TakesPointer = false }, new Patch { Color = Match3GUIBackground.Sky });

    public static SceneDefinition Scene => BoardScene.Create(null, new SceneObject("Session", new Canvas { SortingOrder = 10 }, new LevelAfterLevel()));

    public int MissionId => int.TryParse(Match3Prefab, out var number) ? number : 0;
    public string Match3Prefab { get; private set; } = "";
    public bool UseMatch3DebugLevels { get; private set; }
    public string M3SoundPresetName => "";

    public void Install(Container container)
    {
        container.Bind<ILevelSession>(this);
        container.Bind<IMatch3Preferences>(this);

        var content = container.Get<AssetStore>().Content;
        var levels = LevelsIn(content, "levels");
        UseMatch3DebugLevels = levels.Length == 0;
        if (UseMatch3DebugLevels)
            levels = LevelsIn(content, "levels/tests");
        var won = Won(container.Get<Preferences>());
        Match3Prefab = levels.FirstOrDefault(level => !won.Contains(level)) ?? levels[0];
    }

    protected override void Created()
    {
        board.LifeTime.OnMainLoopStart += board.Camera.ShowFields;
        board.Camera.OnFirstShowFinished += Play;
        mission.OnMissionComplete += (isVictory, _) => End(isVictory);
        resources.LoadMusicAsset($"level_{1 + MissionId % 2}", clip => music.SetNewDefault(clip, 0.35f));
        Object.Add(curtain);
    }

    void Play()
    {
        var touch = board.World.System<TouchControlSystem>();
        (touch.InputEnabled, touch.FirstIdle) = (true, false);
        board.LifeTime.Play();
        MoveCurtain(0);
    }

    void End(bool isVictory)
    {
        board.LifeTime.Pause();
        if (isVictory)
        {
            board.Views.Sounds.Invoke(M3SoundEvent.Victory);
            preferences.Set(WonSetting, string.Join(' ', Won(preferences).Append(Match3Prefab)));
            preferences.Save();
            Show("You did it!", "trophy", "Next level", Style.Good);
        }
        else
            Show(mission.MovesCount > 0 ? "No way to move" : "Out of moves", "items/heart_broken", "Try again", Style.Main);
    }

    void Show(string title, string icon, string button, ButtonStyle style)
    {
        var window = Window("LevelEnd", 820, 640, Title(title), Space(20), Icon(icon, 260), Button(button, Leave, style));
        var shade = new SceneObject("Shade", Area.Fill(), new Patch { Color = Style.Shadow });
        shade.Add(FadeIn(shade.Need<Patch>()));
        Object.Add(shade);
        Object.Add(window);
        window.Need<Animator>().SetFlag("IsVisible", true);
    }

    static Animator FadeIn(Patch patch)
    {
        var (colour, motion) = (patch.Color, new Animator { Unscaled = true });
        motion.Layer().State("In", new Clip("In").Value(a => patch.Color = colour.WithAlpha(colour.A * a), (0, 0), (0.3f, 1)));
        return motion;
    }

    void Leave()
    {
        curtain.MoveToLast();
        MoveCurtain(1, () => Stage.Load(Scene));
    }

    void MoveCurtain(float opacity, Action? then = null)
    {
        var group = curtain.Need<Group>();
        var motion = curtain.Get<Animator>() ?? curtain.Add(new Animator { Unscaled = true });
        var name = opacity > 0 ? "Close" : "Open";
        motion.Layer().State(name, new Clip(name).Value(o => group.Opacity = o, (0, 1 - opacity), (0.35f, opacity)).AtEnd(() => then?.Invoke()));
        motion.Play(name);
    }

    public void LevelBuilt(LevelXml level) { }
    public void LevelFailed() => Show("This level is broken", "items/heart_broken", "Try again", Style.Main);

    static string[] Won(Preferences preferences) => preferences.GetText(WonSetting).Split(' ', StringSplitOptions.RemoveEmptyEntries);

    /// By number, then by name.
    static string[] LevelsIn(Folder content, string folder) => !Directory.Exists(content.Resolve(folder)) ? [] :
    [
        .. Directory.GetFiles(content.Resolve(folder), "*.xml").Select(file => Path.GetFileNameWithoutExtension(file)!)
            .OrderBy(name => int.TryParse(name, out var number) ? number : int.MaxValue).ThenBy(name => name, StringComparer.Ordinal),
    ];
}
