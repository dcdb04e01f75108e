using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Field;

/// None: there is no ground. Locked: something stands on it.
public enum MapTileState { None, Unlocked, Locked, OutOfBounds }

/// A cell that exists, and what lies on it. What came last decides whether one can walk there.
public sealed class MapTile(MapCell cell)
{
    readonly List<ObjectTileSize> objectTiles = [];

    public MapCell Cell => cell;
    public MapTileState TileState { get; private set; } = MapTileState.Unlocked;
    public IReadOnlyList<ObjectTileSize> ObjectTiles => objectTiles;

    public bool HasObject => objectTiles is [.., { HasPlaceOnMap: true }];
    public bool HasObjectNoPlace => objectTiles is [.., { HasPlaceOnMap: false }];

    public void AddObject(ObjectTileSize thing)
    {
        objectTiles.Add(thing);
        RefreshTileState();
    }

    public void RemoveObject(ObjectTileSize thing)
    {
        objectTiles.Remove(thing);
        RefreshTileState();
    }

    public void RefreshTileState() => TileState = HasObject ? MapTileState.Locked : MapTileState.Unlocked;
}
