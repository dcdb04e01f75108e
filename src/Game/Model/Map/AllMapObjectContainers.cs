using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Model;

public interface IAllMapObjectsGlobal
{
    /// None for scenery, which has no states.
    IMapObjectGlobal? this[MapItemType type] { get; }

    /// Quest items, simple items, quest decor.
    IEnumerable<KeyValuePair<MapItemType, IMapObjectGlobal>> EachItem { get; }
}

/// For transactions only.
public interface IAllMapObjectsInternal : IAllMapObjectsGlobal
{
    IMapObjectInternal? GetMapObjectInternal(MapItemType type);
}

public sealed class AllMapObjectContainers : BaseModel, IAllMapObjectsInternal
{
    readonly OrderedDictionary<MapItemType, MapObjectContainer> containers;

    public AllMapObjectContainers(Storage storage)
    {
        var (questItems, simpleItems, questDecor) = (new QuestItemStorage(storage), new SimpleItemStorage(storage), new QuestDecorItemStorage(storage));
        containers = new()
        {
            [MapItemType.QuestItem] = new(MapItemType.QuestItem, questItems, questItems.items),
            [MapItemType.SimpleItem] = new(MapItemType.SimpleItem, simpleItems, simpleItems.items),
            [MapItemType.QuestDecorItem] = new(MapItemType.QuestDecorItem, questDecor, questDecor.items),
        };
        foreach (var container in containers.Values)
            storage.Undo.TakenBack += container.FindFirstOnes;
    }

    public override IEnumerable<BaseModel> Parts => containers.Values;

    public IMapObjectGlobal? this[MapItemType type] => GetMapObjectInternal(type);
    public IMapObjectInternal? GetMapObjectInternal(MapItemType type) => containers.GetValueOrDefault(type);
    public IEnumerable<KeyValuePair<MapItemType, IMapObjectGlobal>> EachItem =>
        containers.Select(entry => KeyValuePair.Create(entry.Key, (IMapObjectGlobal)entry.Value));
}
