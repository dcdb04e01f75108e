using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Knows whether the board has come to rest for certain, and writes it down cell by cell when asked.
public sealed class InfoExporterSystem : BoardSystem
{
    const int MinStableUpdates = 3;

    static readonly ComponentType[] ComponentsGroupsToCheck =
    [
        ComponentType.Of<SimpleItemComponent>(), ComponentType.Of<BombTypeComponent>(), ComponentType.Of<ComplexItemComponent>(),
        ComponentType.Of<ObstacleItemComponent>(), ComponentType.Of<EffectItemComponent>(),
        // A class of its own.
        ComponentType.Of<RainbowBombComponent>(),
    ];

    readonly Dictionary<string, CellInfo> fieldInfo = [];
    Query idle = null!, mainLoop = null!, places = null!, items = null!;
    Action<InfoExporterSystem>? fieldExportCallback;
    bool needFieldExport;
    int countStableUpdates;

    public bool IsFieldStable { get; private set; }

    /// By cell: "(3, 4)". Empty until the export that was asked for is done.
    public IReadOnlyDictionary<string, CellInfo> GetFieldInfo() => fieldInfo;

    /// Writes the board down as soon as it is stable.
    public void PutFieldInfoQuery(Action<InfoExporterSystem>? callback = null)
    {
        if (needFieldExport)
            Log.Error("Parallel field export queries are not allowed!");
        fieldInfo.Clear();
        fieldExportCallback = callback;
        needFieldExport = true;
    }

    protected override void Created()
    {
        idle = World.Query<IdleComponent>();
        mainLoop = World.Query<LifeTimeComponent, LtMainLoopComponent>();
        places = World.Query<FieldPlaceComponent, PositionComponent>();
        items = World.Query<ItemHierarchyComponent, PositionComponent>();
    }

    protected override void Update(float delta)
    {
        if (mainLoop.IsEmpty || idle.IsEmpty)
        {
            countStableUpdates = 0;
            IsFieldStable = false;
            return;
        }
        if (countStableUpdates++ > MinStableUpdates)
            IsFieldStable = true;
        if (needFieldExport && IsFieldStable)
            Export();
    }

    void Export()
    {
        needFieldExport = false;
        foreach (var place in places)
            fieldInfo[KeyOf(place)] = new(new(World.Has<CarpetComponent>(place), World.Has<FieldPlaceEmptyComponent>(place)), []);
        foreach (var item in items)
            if (fieldInfo.TryGetValue(KeyOf(item), out var cell))
                AddItems(item, cell.ItemsInfo);
        var callback = fieldExportCallback;
        fieldExportCallback = null;
        callback?.Invoke(this);
    }

    void AddItems(Entity entity, List<CellInfo.Item> list)
    {
        var layer = World.GetOr(entity, new LayerComponent()).Value;
        var hierarchy = World.Get<ItemHierarchyComponent>(entity).Value;
        foreach (var group in ComponentsGroupsToCheck)
            foreach (var kind in Board.ItemTypes.GroupItemTypes(group))
                if (World.Has(entity, kind))
                    list.Add(new(kind.Name, layer, hierarchy));
    }

    string KeyOf(Entity entity) => World.Get<PositionComponent>(entity).Position.ToString();
}
