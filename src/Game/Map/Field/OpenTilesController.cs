using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Field;

/// Where one can walk: all that hangs together with an unlocked entry point. It is found anew whenever the map is shown.
public sealed class OpenTilesController(ExplorationFieldController field, CloudTilemapController clouds)
{
    readonly HashSet<MapCell> open = [];
    bool isInited;

    public bool TileIsOpen(MapCell cell) => open.Contains(cell);

    /// Everything stands in its place.
    public void Init(IEnumerable<MapCell> unlockedEntryPoints)
    {
        isInited = true;
        RebuildTileStatuses(unlockedEntryPoints);
    }

    /// These cells are free now, and so is what lies behind them.
    public void ForceTileRelease(params IEnumerable<MapCell> cells)
    {
        if (isInited)
            RebuildTileStatuses(cells.Where(cell => field.GetTileState(cell) == MapTileState.Unlocked));
    }

    /// The open cells around an object.
    public bool TryGetEmptyNeighbors(MapCell cell, out List<MapCell> openTiles)
    {
        openTiles = [.. Vector2IntHelper.GetAdjacentXY(cell).Where(open.Contains)];
        return openTiles.Count > 0;
    }

    void RebuildTileStatuses(IEnumerable<MapCell> from)
    {
        List<MapCell> reached = [.. from], objects = [];
        open.UnionWith(reached);
        for (var i = 0; i < reached.Count; i++)
            foreach (var next in Vector2IntHelper.GetAdjacentXY(reached[i]))
                switch (field.GetTileState(next))
                {
                    case MapTileState.Unlocked when open.Add(next):
                        reached.Add(next);
                        break;
                    case MapTileState.Locked: // is seen, but nobody gets past it
                        objects.Add(next);
                        break;
                }
        foreach (var cell in objects.Concat(reached))
            clouds.OpenClouds(cell);
    }
}
