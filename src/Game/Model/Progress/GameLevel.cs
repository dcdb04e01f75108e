using System.Numerics;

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
