using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Scene;
using Cloudlift.Engine.Sound.Music;
using Cloudlift.Game.Analytics;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Tutorials;
using Cloudlift.Game.Model;
using Cloudlift.Game.Session;
using Cloudlift.Game.Startup;

namespace Cloudlift.Game;

/// What each scene of the game is made of. Whoever adds a part to a scene adds its line here.
public sealed class GameScenes(Stage stage) : IScenes
{
    public const string StartName = "Start", ExplorationName = "Exploration", TitleName = "Title";
    const float MusicVolume = 0.5f;

    /// The part of the map that was seen last.
    int shownLevel;

    public void Start() => stage.Load(new(StartName, () =>
    [
        new SceneObject("Camera", new Camera { Background = Match3GUIBackground.Sky }),
        StartPicture.Build(),
        LoadingDialog.Build(),
        new SceneObject("InitNetwork", new InitNetwork()),
        DialogsController.Build(hasBackdrop: false),
        Sounds(),
    ]));

    public void Title() => stage.Load(new(TitleName, () =>
    [
        new SceneObject("Camera", new Camera { Background = Style.Dusk }),
        NightTitle.Build(),
        DialogsController.Build(hasBackdrop: false),
        Sounds(),
    ]));

    public void Exploration(string entry = "")
    {
        stage.Container.Find<IAnalyticsController>()?.OnEnterExploration(stage.Container.Get<IGameLevel>().CurrentLevel);
        var wanted = stage.Container.Get<IGameLevel>().CurrentLevel;
        if (ReadGameLevel(out var failure) is not { } settings)
        {
            stage.Load(StartFailureWindow.Scene(failure!));
            return;
        }
        PlayMusic(settings.Music is { Length: > 0 } music ? music : "map_1");
        stage.Load(new(ExplorationName, () =>
        [
            new SceneObject("Map", new LevelController(settings, settings.GameLevel == wanted ? entry : "")),
            DialogsController.Build(),
            Sounds(),
        ]));
    }

    public void Match3()
    {
        PlayMusic($"level_{1 + stage.Container.Get<IMission>().MissionId % 2}");
        stage.Load(BoardScene.Create(null, Match3SceneController.Build(), BoosterInGameController.Build(), DialogsController.Build(), M3TutorialDispatcher.Build()));
    }

    /// It turns over while the curtain is closed, whatever played before.
    void PlayMusic(string name) => stage.Container.Get<IResourceManager>().LoadMusicAsset(name, clip =>
    {
        var music = stage.Container.Get<MusicController>();
        music.SetNewDefault(clip, MusicVolume);
        music.PlayDefault();
    });

    static SceneObject Sounds() => new("Sounds", new GuiSoundDispatcher());

    /// Who travels to an island that can't be read stays where they were. Whose own island it is, keeps all they have reached:
    /// none is shown, and with the next sound file they go on.
    GameLevelSettings? ReadGameLevel(out Exception? reason)
    {
        var (gameLevel, chapter, levels) = (stage.Container.Get<IGameLevel>(), stage.Container.Get<IChapter>(), stage.Container.Get<LibGameLevels>());
        var wanted = gameLevel.CurrentLevel;
        var settings = TryRead(wanted, out reason);
        if (settings is null && shownLevel != 0 && shownLevel != wanted && (settings = TryRead(shownLevel, out _)) is not null)
            chapter.GoToChapter(levels[shownLevel]!.ChapterId, shownLevel);
        if (settings is not null)
            gameLevel.GoToLevel(shownLevel = settings.GameLevel);
        return settings;
    }

    GameLevelSettings? TryRead(int level, out Exception? reason)
    {
        var libGameLevels = stage.Container.Get<LibGameLevels>();
        Resource<GameLevelSettings>? found = null;
        stage.Container.Get<IResourceManager>().LoadGameLevel<GameLevelSettings>(
            libGameLevels.LevelAsset(level), libGameLevels[level]?.ChapterId ?? 0, settings => found = settings);
        reason = found!.Failure;
        return found;
    }
}
