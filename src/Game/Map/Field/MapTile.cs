using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Field;

/// None: there is no ground. Locked: something stands on it.
public enum MapTileState { None, Unlocked, Locked, OutOfBounds }

/// A cell that exists, and what lies on it. What came last decides whether one can walk there.
public sealed class MapTile(MapCell cell)
{
    ObjectTileSize[] objectTiles = []; // a new one for each change: whoever goes through it may make things go

    public MapCell Cell => cell;
    public MapTileState TileState { get; private set; } = MapTileState.Unlocked;
    public IReadOnlyList<ObjectTileSize> ObjectTiles => objectTiles;

    public bool HasObject => objectTiles is [.., { HasPlaceOnMap: true }];
    public bool HasObjectNoPlace => objectTiles is [.., { HasPlaceOnMap: false }];

    public void AddObject(ObjectTileSize thing)
    {
        objectTiles = [.. objectTiles, thing];
        RefreshTileState();
    }

    public void RemoveObject(ObjectTileSize thing)
    {
        if (Array.IndexOf(objectTiles, thing) is >= 0 and var at)
            objectTiles = [.. objectTiles[..at], .. objectTiles[(at + 1)..]];
        RefreshTileState();
    }

    public void RefreshTileState() => TileState = HasObject ? MapTileState.Locked : MapTileState.Unlocked;
}
