using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Field;

/// IsPathAvailable: one can walk there. VisualUnlock: it is shown open.
public readonly record struct TileInfo(bool IsPathAvailable, bool VisualUnlock);

/// What hangs together with an unlocked entry point is open. Things that stand in the way are shown, but nobody gets past them.
/// Nothing of it is saved: it is found anew whenever the map is shown, and from there on whenever ground gets free.
public sealed class OpenTilesController
{
    static readonly TileInfo open = new(true, true), seen = new(false, true);

    readonly ExplorationFieldController field;
    readonly CloudTilemapController clouds;

    // Used again by each search.
    readonly List<MapCell> openTiles = [], free = new(1000), waiting = [];
    readonly HashSet<MapCell> visitedTiles = [], openCloudTiles = [];
    readonly HashSet<ObjectTileSize> reached = [], group = [];
    readonly MapCell[] adjacentTiles = new MapCell[6];
    TileInfo[] tiles = [];
    bool isOpening;

    public OpenTilesController(ExplorationFieldController field, CloudTilemapController clouds)
    {
        (this.field, this.clouds) = (field, clouds);
        field.OnTilesReleased += ForceTileRelease;
        field.OnTilesTaken += VisualLockTiles;
    }

    /// For every cell of the map after each search, opened or not: whether it is shown open.
    public event Action<MapCell, bool>? OnTileOpened;

    public bool IsInited => tiles.Length > 0;

    public TileInfo GetTileStatus(MapCell cell) => IsInited && field.BoundingBox.Contains(cell) ? tiles[field.BoundingBox.IndexOf(cell)] : default;
    public bool TileIsOpen(MapCell cell) => GetTileStatus(cell).IsPathAvailable;
    public bool TileIsVisualUnlock(MapCell cell) => GetTileStatus(cell).VisualUnlock;

    /// The only way between two open places leads over this cell, as far as its neighbours tell: who stands here stands in the way.
    public bool IsGap(MapCell cell)
    {
        Span<MapCell> around = stackalloc MapCell[6];
        Vector2IntHelper.GetAdjacentXYNonAlloc(cell, around);
        var (places, wasOpen) = (0, TileIsOpen(around[^1]));
        foreach (var next in around)
        {
            var isOpen = TileIsOpen(next);
            if (isOpen && !wasOpen)
                places++;
            wasOpen = isOpen;
        }
        return places > 1;
    }

    /// Everything stands in its place.
    public void Init()
    {
        List<MapCell> seeds = [.. field.EntryPoints.Where(entry => entry.IsUnlocked && field.GetTileState(entry.IntPos) == MapTileState.Unlocked)
            .Select(entry => entry.IntPos)];
        tiles = new TileInfo[field.BoundingBox.Width * field.BoundingBox.Height];
        clouds.OpenEntryPointClouds();
        Open(seeds);
    }

    /// These cells are free now, and so is what lies behind them. Whatever still stands on one keeps it.
    public void ForceTileRelease(params IReadOnlyList<MapCell> cells)
    {
        if (!IsInited)
            return;
        free.Clear();
        foreach (var cell in cells)
            if (field.GetTileState(cell) == MapTileState.Unlocked)
                free.Add(cell);
        Open(free);
    }

    /// Something has come to stand here.
    public void VisualLockTiles(IReadOnlyList<MapCell> cells)
    {
        foreach (var cell in cells)
            if (GetTileStatus(cell).IsPathAvailable)
                Set(cell, tiles[field.BoundingBox.IndexOf(cell)] with { IsPathAvailable = false });
    }

    /// The open cells around whatever stands on this one.
    public bool TryGetEmptyNeighbors(MapCell cell, out List<MapCell> openTiles)
    {
        openTiles = [];
        List<MapCell> around = [.. (field.GetTileByCell(cell)?.ObjectTiles ?? []).SelectMany(ExplorationFieldController.GetCellsByTileSize)];
        var visited = around.ToHashSet();
        foreach (var own in around)
            foreach (var next in Vector2IntHelper.GetAdjacentXY(own))
                if (TileIsOpen(next) && visited.Add(next))
                    openTiles.Add(next);
        return openTiles.Count > 0;
    }

    /// Whoever is reached may make room at once: that waits its turn.
    void Open(IReadOnlyList<MapCell> from)
    {
        waiting.AddRange(from);
        if (isOpening)
            return;
        isOpening = true;
        try
        {
            do
            {
                MapCell[] next = [.. waiting];
                waiting.Clear();
                OpenFrom(next);
            }
            while (waiting.Count > 0);
        }
        finally { isOpening = false; }
    }

    void OpenFrom(MapCell[] from)
    {
        openTiles.Clear();
        openTiles.AddRange(from);
        visitedTiles.Clear();
        openCloudTiles.Clear();
        foreach (var cell in from)
            Set(cell, open);

        for (var i = 0; i < openTiles.Count; i++)
        {
            Vector2IntHelper.GetAdjacentXYNonAlloc(openTiles[i], adjacentTiles);
            foreach (var next in adjacentTiles)
                if (visitedTiles.Add(next))
                    Visit(next);
        }
        if (OnTileOpened is { } heard)
            for (var i = 0; i < tiles.Length; i++)
                heard(field.BoundingBox.CellOf(i), tiles[i].VisualUnlock);
        // What one walks over needs nobody to get to it.
        foreach (var tile in field.Tiles)
            foreach (var thing in tile.ObjectTiles)
                if (!thing.HasPlaceOnMap && tile.TileState == MapTileState.Unlocked && tile.Cell == thing.Cell)
                    thing.UnlockObject();
        openCloudTiles.UnionWith(openTiles);
        clouds.OpenClouds(openCloudTiles);
        ShowUnreachable();
    }

    void Visit(MapCell cell)
    {
        switch (field.GetTileState(cell))
        {
            case MapTileState.Unlocked:
                Set(cell, open);
                openTiles.Add(cell);
                var tile = field.GetTileByCell(cell)!;
                if (tile.HasObjectNoPlace)
                    foreach (var thing in tile.ObjectTiles)
                    {
                        reached.Add(thing);
                        thing.UnlockObject();
                    }
                break;
            case MapTileState.Locked:
                group.Clear();
                OpenObjects(field.GetTileByCell(cell)!);
                foreach (var thing in group)
                    thing.UnlockObject();
                break;
        }
    }

    /// Things that share cells are opened together.
    void OpenObjects(MapTile tile)
    {
        List<MapCell> found = [];
        foreach (var thing in tile.ObjectTiles)
        {
            reached.Add(thing);
            if (!group.Add(thing))
                return;
            foreach (var cell in ExplorationFieldController.GetCellsByTileSize(thing))
            {
                openCloudTiles.Add(cell);
                visitedTiles.Add(cell);
                Set(cell, seen);
                found.Add(cell);
            }
        }
        foreach (var cell in found)
            if (field.GetTileByCell(cell) is { } next)
                OpenObjects(next);
    }

    /// Some things are never in the shade, though nobody gets to them.
    void ShowUnreachable()
    {
        foreach (var tile in field.Tiles)
            foreach (var thing in tile.ObjectTiles)
                if (!thing.CanShadowTiles && !reached.Contains(thing))
                {
                    Set(tile.Cell, GetTileStatus(tile.Cell) with { VisualUnlock = true });
                    OnTileOpened?.Invoke(tile.Cell, true);
                }
    }

    void Set(MapCell cell, TileInfo status)
    {
        if (field.BoundingBox.Contains(cell))
            tiles[field.BoundingBox.IndexOf(cell)] = status;
        else
            Log.Error($"ProcessObjectUnlockData, no status for position: {cell}");
    }
}
