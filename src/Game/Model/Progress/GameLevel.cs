using System.Numerics;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Model;

/// Which part of the map the player is on, and where they and the camera were in each.
public interface IGameLevel
{
    /// The level left (0 when there was none) and the level entered, before CurrentLevel changes.
    event Action<int, int>? OnTravelLevelEvent;

    /// The first time, the main level of the current episode.
    int CurrentLevel { get; }

    /// Nothing happens when there is no such level.
    void GoToLevel(int level);
    bool IsLevelExist(int level);

    /// The level is the current one.
    void SetPlayerTilePosition(int level, Vector3 position);
    Vector2? GetMainCharacterStartPosition(int level);

    /// The level is the current one.
    void SetCameraZoom(int level, float zoom);
    bool TryGetCameraZoom(int level, out float zoom);
}

public sealed class GameLevel(Storage storage) : BaseModel, IGameLevel
{
    [Inject] readonly LibGameLevels libGameLevels = null!;
    [Inject] readonly IChapter chapter = null!;

    readonly GameLevelStorage storage = new(storage);

    public event Action<int, int>? OnTravelLevelEvent;

    public override void Init() => storage.Fill();

    public int CurrentLevel
    {
        get
        {
            if (storage.levelId == 0)
                storage.levelId = ChooseStartLevel();
            return storage.levelId;
        }
    }

    int ChooseStartLevel()
    {
        Log.Info($"StartLevel, current episode: {chapter.CurrentChapter}");
        var start = libGameLevels.GetMainLevelForChapter(chapter.CurrentChapter);
        if (start != 0)
            return start;
        Log.Error("GameLevel, storage.levelId = 0, reset");
        return 1;
    }

    public bool IsLevelExist(int level) => libGameLevels.Contains(level);

    public void GoToLevel(int level)
    {
        if (!IsLevelExist(level))
            return;
        OnTravelLevelEvent.Tell(storage.levelId, level);
        storage.levelId = level;
    }

    LevelData Current => storage.levels.TryGetValue(CurrentLevel, out var data) ? data : default;

    public void SetPlayerTilePosition(int level, Vector3 position) => storage.levels[level] = Current with { position = position };
    public void SetCameraZoom(int level, float zoom) => storage.levels[level] = Current with { zoom = zoom };

    public Vector2? GetMainCharacterStartPosition(int level) =>
        storage.levels.TryGetValue(level, out var data) ? new(data.position.X, data.position.Y) : null;

    public bool TryGetCameraZoom(int level, out float zoom)
    {
        var isKnown = storage.levels.TryGetValue(level, out var data);
        zoom = data.zoom;
        return isKnown;
    }
}
