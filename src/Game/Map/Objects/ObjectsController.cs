using System.Diagnostics.CodeAnalysis;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Map.Objects;

/// The map objects of this game level.
public sealed class ObjectsController
{
    readonly Dictionary<int, MapObjectController> objects = [];

    public MapObjectController this[int id] => objects[id];

    public void Add(MapObjectController mapObject) => objects[mapObject.Id.Id] = mapObject;
    public bool TryGetObject(int id, [NotNullWhen(true)] out MapObjectController? mapObject) => objects.TryGetValue(id, out mapObject) && mapObject.IsAlive;

    /// Only quest items: the other kinds have library ids of their own.
    public IEnumerable<int> ObjectIdByLibId(uint libId) =>
        objects.Values.Where(mapObject => mapObject.Type == MapItemType.QuestItem && mapObject.LibId == libId && mapObject.IsAlive).Select(mapObject => mapObject.Id.Id);
}
