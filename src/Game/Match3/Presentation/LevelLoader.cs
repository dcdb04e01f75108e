using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Engine.Sound.Events;
using Cloudlift.Game.Library;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Game.Match3;

/// Brings the level of the session onto the board of its scene. It stands behind the curtain,
/// which opens when the board announces its main loop.
public sealed class LevelLoader : Component, IInstaller, IFinite
{
    const string UsualSoundPreset = "board";

    [Inject] readonly Board board = null!;
    [Inject] readonly IResourceManager resources = null!;
    [Inject(Optional = true)] readonly ILibrary? library = null;
    [Inject(Optional = true)] readonly ILevelSession? session = null;
    [Inject(Optional = true)] readonly IMatch3Preferences? preferences = null;
    [Inject(Optional = true)] readonly ILevelViews? views = null;
    [Inject(Optional = true)] readonly SoundController? soundController = null;

    readonly (string Name, bool IsTest)? chosen;
    Resource<AudioPresetAsset>? audioPreset;

    /// Plays the level of the session's mission.
    public LevelLoader() { }

    /// Plays this level, usually one of the test levels, whatever the session says.
    public LevelLoader(string level, bool isTest = true) => chosen = (level, isTest);

    /// Once, when the level stands on its board and its sounds are there.
    public event Action? OnLoadFinish;

    public string LoadedLevelName { get; private set; } = "";
    public LevelXml XmlLevel => board.Level;

    public void Install(Container container) => container.Bind<IFinite>(this);

    protected override void Started()
    {
        var (name, isTest) = ChooseLevel();
        LoadedLevelName = name;
        Log.Info($"[MATCH 3] Load {name} level, debug:{isTest}");
        LevelReader.Load(resources, name, isTest, Build, Fail);
    }

    protected override void Destroyed() => audioPreset?.Dispose();

    (string Name, bool IsTest) ChooseLevel()
    {
        if (chosen is { } level)
            return level;
        if (preferences is { Match3Prefab: { Length: > 0 } wanted })
            return (wanted, preferences.UseMatch3DebugLevels);
        if (session is null)
            Log.Error("Session invalid");
        return (session is null ? "" : library?.Missions[session.MissionId]?.Asset ?? "", false);
    }

    void Build(LevelXml level)
    {
        // The player may have left while the file was read.
        if (!IsAlive)
            return;
        views?.Preload(level);
        try { LevelBuilder.InitLevel(board, level, session?.MissionId ?? 0); }
        catch (Exception failure)
        {
            Log.Exception($"Building {level.Source}", failure);
            Fail("The level can be read, but not built");
            return;
        }
        session?.LevelBuilt(level);

        var preset = preferences?.M3SoundPresetName;
        resources.LoadAudioPreset(string.IsNullOrWhiteSpace(preset) ? UsualSoundPreset : preset, loaded =>
        {
            audioPreset = loaded;
            // A level without its sounds is still a level.
            if (loaded.Instance is { } sounds)
                soundController?.AddPreset(sounds);
            OnLoadFinish?.Invoke();
        });
    }

    void Fail(string reason)
    {
        Log.Error(reason);
        Log.Error($"Failed load M3 level {LoadedLevelName} from XML");
        session?.LevelFailed();
    }
}
