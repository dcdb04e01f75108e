using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Field;

/// Locked: something stands on it.
public enum MapTileState { None, Unlocked, Locked }

/// The cells that can be walked on, and what stands in the way.
public sealed class ExplorationFieldController
{
    readonly Dictionary<MapCell, int> tiles = []; // with the number of objects on them

    public ExplorationFieldController(GameLevelSettings settings)
    {
        foreach (var (cell, letter) in GameLevelSettings.Cells(settings.Ground))
            if (!char.IsUpper(letter))
                tiles[cell] = 0;
    }

    public MapTileState GetTileState(MapCell cell) =>
        !tiles.TryGetValue(cell, out var objects) ? MapTileState.None : objects == 0 ? MapTileState.Unlocked : MapTileState.Locked;

    public void AddObject(MapCell cell) => tiles[cell] = tiles.GetValueOrDefault(cell) + 1;
    public void RemoveObject(MapCell cell) => tiles[cell]--;
}
