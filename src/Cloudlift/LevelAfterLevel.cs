using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Engine.Sound.Music;
using Cloudlift.Game;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift;

/// Plays one level after the other while there is no map to come from: the first one that was not won yet.
sealed class LevelAfterLevel : Component, IInstaller, ILevelSession, IMatch3Preferences
{
    public static SceneDefinition Scene => BoardScene.Create(null, new SceneObject("Session", new LevelAfterLevel()));

    [Inject] readonly Board board = null!;
    [Inject] readonly MusicController music = null!;
    [Inject] readonly IResourceManager resources = null!;

    public int MissionId => 1;
    public string Match3Prefab => "plain";
    public bool UseMatch3DebugLevels => true;
    public string M3SoundPresetName => "";

    public void Install(Container container)
    {
        container.Bind<ILevelSession>(this);
        container.Bind<IMatch3Preferences>(this);
    }

    protected override void Created()
    {
        board.LifeTime.OnMainLoopStart += board.Camera.ShowFields;
        board.Camera.OnFirstShowFinished += Play;
        resources.LoadMusicAsset("level_1", clip => music.SetNewDefault(clip, 0.35f));
    }

    void Play()
    {
        var touch = board.World.System<TouchControlSystem>();
        (touch.InputEnabled, touch.FirstIdle) = (true, false);
        board.LifeTime.Play();
    }

    public void LevelBuilt(LevelXml level) { }
    public void LevelFailed() { }
}
