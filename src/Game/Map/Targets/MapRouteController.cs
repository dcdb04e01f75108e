using System.Numerics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Objects;
using Cloudlift.Game.Map.Screen;

namespace Cloudlift.Game.Map.Targets;

/// Shows what stands between the player and something out of reach: a line from the open ground to it, and the price of
/// the first thing in the way.
public sealed class MapRouteController : Component
{
    const float SimpleItemWeight = 5, QuestItemWeight = 10;

    [Inject] readonly ObjectsController objectsController = null!;
    [Inject] readonly TargetDataSource targets = null!;
    [Inject] readonly ExplorationFieldController field = null!;
    [Inject] readonly OpenTilesController openTiles = null!;
    [Inject] readonly IMapPlaces places = null!;

    readonly MapRouteView view = new();
    readonly Dictionary<ObjectTileSize, MapObjectController> things = []; // of the way that is looked for

    /// What has to be cleared first on the way that was shown last.
    public MapObjectController? LastMapObjectInRoute { get; private set; }

    protected override void Created() => Object.Add(view);

    public void ShowMapRoute(int mapObjectId)
    {
        if (objectsController.TryGetObject(mapObjectId, out var mapObject))
            ShowMapRoute(mapObject, navigateToSelect: true);
    }

    /// To the first thing that the quest asks for. What one can walk to needs no line.
    public void ShowMapRouteByQuest(int questId)
    {
        if (targets.GetAllTargetsForQuest(questId,
            new NavigationTargetComparer(places.PlayerPosition)) is [{ IsPuzzle: false, Controller: { IsAvailable: false } mapObject }, ..])
            ShowMapRoute(mapObject, navigateToSelect: false);
    }

    public void ShowMapRoute(Vector2 target) => ShowMapRoute(target, ExplorationTilePosition.WorldToCell(target), navigateToSelect: true);

    /// Its picture may stand beside its cell.
    void ShowMapRoute(MapObjectController mapObject, bool navigateToSelect) => ShowMapRoute(mapObject.Position, mapObject.Cell, navigateToSelect);

    void ShowMapRoute(Vector2 target, MapCell goal, bool navigateToSelect)
    {
        things.Clear();
        foreach (var mapObject in objectsController.Each())
            things[mapObject.TileSize] = mapObject;
        LastMapObjectInRoute = null;
        if (FindWay(goal) is not { Count: > 0 } cells)
            return;
        view.ViewMapRoute(ToLine(cells, target));
        LastMapObjectInRoute = ObjectOn(cells[^1]);
        if (LastMapObjectInRoute is not { } first)
            return;
        first.OnSelect(false);
        first.InvokeSelection(navigateToSelect);
    }

    /// From the target to what has to be cleared first. Through things that quests ask for only where there is no other way.
    List<MapCell>? FindWay(MapCell goal)
    {
        var player = ExplorationTilePosition.WorldToCell(places.PlayerPosition);
        return Find(withQuestItems: false) ?? Find(withQuestItems: true);

        List<MapCell>? Find(bool withQuestItems)
        {
            var cells = field.Tiles.Where(tile => tile.TileState == MapTileState.Unlocked).Select(tile => tile.Cell).ToHashSet();
            foreach (var mapObject in things.Values)
                if (mapObject.Type == MapItemType.SimpleItem || withQuestItems && mapObject.Type == MapItemType.QuestItem)
                    cells.UnionWith(ExplorationFieldController.GetCellsByTileSize(mapObject.TileSize));
            return PathToUnlockTile.GetPath(goal, player, cells.Contains, IsTileUnlocked, Weight)?.ToList();
        }
    }

    bool IsTileUnlocked(MapCell cell) => openTiles.TileIsVisualUnlock(cell) && field.GetTileState(cell) == MapTileState.Unlocked;

    float Weight(MapCell cell) => IsTileUnlocked(cell) ? 1 : ObjectOn(cell)?.Type switch
    {
        null or MapItemType.SimpleItem => SimpleItemWeight,
        MapItemType.QuestItem => QuestItemWeight,
        _ => float.PositiveInfinity,
    };

    MapObjectController? ObjectOn(MapCell cell) =>
        field.GetTileByCell(cell)?.ObjectTiles.FirstOrDefault() is { } thing ? things.GetValueOrDefault(thing) : null;

    /// Every other cell is enough for a bow.
    static SmoothLine ToLine(List<MapCell> cells, Vector2 target)
    {
        List<Vector2> points = [target, .. cells.Where((_, at) => cells.Count <= 2 || at % 2 == 0 || at == cells.Count - 1)
            .Select(ExplorationTilePosition.CellCenterToWorld)];
        points.Reverse();
        return new(points.ToArray());
    }
}
