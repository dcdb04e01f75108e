using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Field;

/// What still lies under clouds. A region opens as a whole.
public sealed class CloudTilemapController(GameLevelSettings settings)
{
    readonly Dictionary<MapCell, char> regions = GameLevelSettings.Cells(settings.Clouds).ToDictionary(tile => tile.Cell, tile => tile.Letter);
    readonly HashSet<char> open = [];

    public event Action<char>? OnOpenCloudRegion;

    public bool IsCovered(MapCell cell) => regions.TryGetValue(cell, out var region) && !open.Contains(region);

    /// The whole region over this cell.
    public void OpenClouds(MapCell cell)
    {
        if (regions.TryGetValue(cell, out var region) && open.Add(region))
            OnOpenCloudRegion?.Invoke(region);
    }
}
