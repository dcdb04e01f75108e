using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Field;

/// The cells that something on the map takes, and how it hears that the map has got to it.
public sealed class ObjectTileSize(string name, MapCell cell, IReadOnlyList<MapCell>? objectTiles = null, bool hasPlaceOnMap = true)
{
    public static readonly IReadOnlyList<MapCell> OneCell = [default];

    /// Somebody can get to it, or no longer.
    public event Action<bool>? OnSetIsAvailable;

    /// It can be touched from now on.
    public event Action? OnActivate;

    public event Action<ObjectTileSize>? OnDeleteItem;

    /// With the offsets that were added and removed.
    public event Action<ObjectTileSize, IReadOnlyList<MapCell>, IReadOnlyList<MapCell>>? OnChangeTileSizeState;

    public string Name => name;
    public MapCell Cell => cell;

    /// Offsets from its own cell, written as they are for an even row.
    public IReadOnlyList<MapCell> ObjectTiles { get; private set; } = objectTiles ?? OneCell;

    /// False: one walks over it.
    public bool HasPlaceOnMap { get; private set; } = hasPlaceOnMap;

    /// False: its ground is shown open even where nobody gets to.
    public bool CanShadowTiles { get; init; } = true;

    /// Decor and puzzles stay where they are, whatever becomes of them.
    public bool KeepsTiles { get; init; }

    /// Until the open ground reaches it.
    public bool IsLocked { get; private set; } = true;

    public void SetTiles(IReadOnlyList<MapCell> tiles)
    {
        var (removed, added) = (ObjectTiles.Except(tiles).ToList(), tiles.Except(ObjectTiles).ToList());
        ObjectTiles = tiles;
        if (removed.Count + added.Count > 0)
            OnChangeTileSizeState?.Invoke(this, added, removed);
    }

    public void SetHasPlaceOnMap(bool value)
    {
        if (HasPlaceOnMap == value)
            return;
        HasPlaceOnMap = value;
        OnChangeTileSizeState?.Invoke(this, value ? ObjectTiles : [], value ? [] : ObjectTiles);
    }

    /// The object is gone, and its ground is free.
    public void ReleaseTile()
    {
        if (!KeepsTiles)
            OnDeleteItem?.Invoke(this);
    }

    public void UnlockObject() => SetLocked(false);
    public void LockObject() => SetLocked(true);
    public void ActivateObject() => OnActivate?.Invoke();

    void SetLocked(bool value)
    {
        if (IsLocked == value)
            return;
        IsLocked = value;
        OnSetIsAvailable?.Invoke(!value);
        if (!value)
            ActivateObject();
    }
}
