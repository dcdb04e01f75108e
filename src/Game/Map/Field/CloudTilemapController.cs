using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Field;

/// What still lies under clouds.
public sealed class CloudTilemapController
{
    readonly ExplorationFieldController field;
    readonly Dictionary<MapCell, CloudRegion> regionOf = [];

    public CloudTilemapController(GameLevelSettings settings, ExplorationFieldController field)
    {
        this.field = field;
        Regions = [.. GameLevelSettings.Cells(settings.Clouds).GroupBy(tile => tile.Letter, tile => tile.Cell)
            .Select(group => new CloudRegion(group.Key, [.. group]))];
        foreach (var region in Regions)
            foreach (var cell in region.Cells)
                regionOf[cell] = region;
    }

    /// Again each time when one of its cells is reached, also after it has gone.
    public event Action<CloudRegion>? OnOpenCloudRegion;

    public IReadOnlyList<CloudRegion> Regions { get; }

    public bool IsCovered(MapCell cell) => regionOf.TryGetValue(cell, out var region) && region.IsActive;

    /// Over every entry point that is open by now.
    public void OpenEntryPointClouds() => OpenClouds(field.EntryPoints.Where(entry => entry.IsOpen).Select(entry => entry.IntPos));

    /// The story has come to the moment when one sees it.
    public void OpenEntryPointClouds(string uid) => OpenClouds(field.EntryPoints.Where(entry => entry.UID == uid).Select(entry => entry.IntPos));

    /// The whole regions over these cells. What stands there can be touched from now on.
    public void OpenClouds(params IEnumerable<MapCell> cells)
    {
        List<(CloudRegion Region, MapCell From)> opening = []; // whoever hears of it may open others
        foreach (var cell in cells)
            if (regionOf.TryGetValue(cell, out var region) && !opening.Exists(known => known.Region == region))
                opening.Add((region, cell));
        foreach (var (region, from) in opening)
        {
            region.Open(from);
            foreach (var cell in region.Cells)
                if (field.GetTileByCell(cell) is { } tile)
                    foreach (var thing in tile.ObjectTiles)
                        thing.ActivateObject();
            OnOpenCloudRegion?.Invoke(region);
        }
    }
}
