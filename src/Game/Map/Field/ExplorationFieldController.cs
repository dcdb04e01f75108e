/*
 * Keeps the ground of a game level as one flat array over the rectangle around its walkable cells,
 * where a null element is a cell without a tile. SetCellObjectId puts a thing on its cells and
 * subscribes to its events. From then on the thing drives the changes: a new size goes through
 * RefreshTilesState, a deletion through RemoveFromTile, which also ends the subscriptions. Both
 * tell listeners which cells were released or taken, after the tiles have been updated.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Field;

/// The cells of a game level, what stands on them, and where one comes in.
public sealed class ExplorationFieldController
{
    readonly MapTile?[] tiles;

    public ExplorationFieldController(GameLevelSettings settings)
    {
        var cells = settings.WalkableCells;
        if (cells.Count > 0)
        {
            var (x, y) = (cells.Min(cell => cell.X), cells.Min(cell => cell.Y));
            // Both ends count, hence the + 1: cells from x = -2 to x = 3 give a width of 6.
            BoundingBox = new(x, y, cells.Max(cell => cell.X) - x + 1, cells.Max(cell => cell.Y) - y + 1);
        }
        // Without walkable cells the box keeps its default size of 0 by 0, so the array is empty
        // and every lookup ends at the bounds check.
        tiles = new MapTile?[BoundingBox.Width * BoundingBox.Height];
        foreach (var cell in cells)
            tiles[BoundingBox.IndexOf(cell)] = new(cell);
        MapBackgroundBox = settings.Box;
        EntryPoints = [.. settings.EntryPoints.Select(entry => new EntryPointController(entry.Key, settings.GameLevel, entry.Value))];
        foreach (var entry in EntryPoints)
            if (!BoundingBox.Contains(entry.IntPos))
                Log.Error($"Entry point not in tile map UID: \"{entry.UID}\", {entry.IntPos}, tileMapInfo {BoundingBox}");
    }

    /// Objects have left cells, or come to others.
    public event Action<IReadOnlyList<MapCell>>? OnTilesReleased, OnTilesTaken;

    /// The rectangle around all cells.
    public CellRect BoundingBox { get; }

    /// What the camera may show, in the world.
    public Rect MapBackgroundBox { get; }

    public IReadOnlyList<EntryPointController> EntryPoints { get; }

    /// Row by row from the lowest.
    public IEnumerable<MapTile> Tiles => tiles.OfType<MapTile>();

    public MapTile? GetTileByCell(MapCell cell) => BoundingBox.Contains(cell) ? tiles[BoundingBox.IndexOf(cell)] : null;

    /// <summary>
    /// A gap inside the rectangle gives None, a cell beyond it OutOfBounds.
    /// </summary>
    public MapTileState GetTileState(MapCell cell) =>
        !BoundingBox.Contains(cell) ? MapTileState.OutOfBounds : tiles[BoundingBox.IndexOf(cell)]?.TileState ?? MapTileState.None;

    public EntryPointController? GetEntryPoint(string uid) => EntryPoints.FirstOrDefault(entry => entry.UID == uid);

    public static List<MapCell> GetCellsByTileSize(ObjectTileSize thing) => HexTileSizeHelper.GetCellsPositions(thing.Cell, thing.ObjectTiles);

    /// From now on it stands there, also on water: that is how bridges make a way. False when it takes no cell, or hangs over nothing.
    public bool SetCellObjectId(ObjectTileSize thing)
    {
        // The thing's own cell needs a tile already; only its other cells may lie over gaps, which
        // get a new tile below, or outside the box, where they are skipped.
        if (GetTileByCell(thing.Cell) is null)
        {
            Log.Error($"{thing.Name}: Out of bounds, no tile for cell {thing.Cell.X},{thing.Cell.Y}");
            return false;
        }
        if (thing.ObjectTiles.Count == 0)
            return false;
        // Subscribed only after both checks, so a refused thing leaves no handlers behind.
        thing.OnDeleteItem += RemoveFromTile;
        thing.OnChangeTileSizeState += RefreshTilesState;
        foreach (var cell in GetCellsByTileSize(thing))
            if (BoundingBox.Contains(cell))
                (tiles[BoundingBox.IndexOf(cell)] ??= new(cell)).AddObject(thing);
        return true;
    }

    void RemoveFromTile(ObjectTileSize thing)
    {
        thing.OnDeleteItem -= RemoveFromTile;
        thing.OnChangeTileSizeState -= RefreshTilesState;
        var cells = GetCellsByTileSize(thing);
        foreach (var cell in cells)
            GetTileByCell(cell)?.RemoveObject(thing);
        OnTilesReleased?.Invoke(cells);
    }

    void RefreshTilesState(ObjectTileSize thing, IReadOnlyList<MapCell> added, IReadOnlyList<MapCell> removed)
    {
        var free = new List<MapCell>();
        foreach (var cell in HexTileSizeHelper.GetCellsPositions(thing.Cell, removed))
            if (GetTileByCell(cell) is { } tile)
            {
                // Read before the removal, which can change the state; only cells that were locked
                // are announced as released.
                var wasLocked = tile.TileState == MapTileState.Locked;
                tile.RemoveObject(thing);
                if (wasLocked)
                    free.Add(cell);
            }
        if (free.Count > 0)
            OnTilesReleased?.Invoke(free);

        // The added cells are offsets too, and become map cells relative to the thing's own cell.
        var taken = HexTileSizeHelper.GetCellsPositions(thing.Cell, added);
        foreach (var cell in taken)
            if (GetTileByCell(cell) is { } tile)
                tile.RefreshTileState();
            else
                Log.Error($"RefreshAddedTiles, {thing.Name}, no cell {cell} on tilemap");
        if (taken.Count > 0 && thing.HasPlaceOnMap)
            OnTilesTaken?.Invoke(taken);
    }
}
