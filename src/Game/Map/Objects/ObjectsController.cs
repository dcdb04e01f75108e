using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Map.Objects;

/// The things on this game level, by their number in its file.
public sealed class ObjectsController : Component
{
    [Inject] readonly IAllMapObjectsGlobal mapObjects = null!;
    [Inject] readonly IGameLevel gameLevel = null!;

    readonly OrderedDictionary<int, MapObjectController> objects = [];
    readonly List<MetaObjectController> metaObjects = [];

    /// Groups of things that count as one.
    public IReadOnlyList<MetaObjectController> MetaObjects => metaObjects;

    public MapObjectController this[int id] =>
        TryGetObject(id, out var found) ? found : throw new KeyNotFoundException($"There is no thing {id} on this game level any more");

    /// Of two with one number the later one counts.
    public void Add(MapObjectController mapObject) => objects[mapObject.MapObjectId] = mapObject;

    public MetaObjectController Add(MetaObjectController metaObject)
    {
        metaObjects.Add(metaObject);
        return metaObject;
    }

    /// What was cleared away is not found.
    public bool TryGetObject(int id, [NotNullWhen(true)] out MapObjectController? mapObject) => objects.TryGetValue(id, out mapObject) && mapObject.IsAlive;

    /// Where its pop-ups and bubbles hang.
    public Vector2? GetObjectPosition(int id) => TryGetObject(id, out var found) && found.Pivot.WorldPosition is var place ? new(place.X, place.Y) : null;

    /// Only quest items: the other kinds have library ids of their own.
    public int[] ObjectIdByLibId(uint libId) =>
        [.. Each(MapItemType.QuestItem).Where(mapObject => mapObject.LibId == libId).Select(mapObject => mapObject.MapObjectId)];

    /// In the order of the file.
    public IEnumerable<MapObjectController> Each(MapItemType? type = null) =>
        objects.Values.Where(mapObject => mapObject.IsAlive && (type is null || mapObject.Type == type));

    /// When all of them stand.
    public void InitObjects()
    {
        foreach (var mapObject in Each().ToArray())
            mapObject.Init();
    }

    protected override void Created()
    {
        foreach (var (_, container) in mapObjects.EachItem)
        {
            container.OnAutoStart += OnAutoStart;
            WhenGone(() => container.OnAutoStart -= OnAutoStart);
        }
    }

    void OnAutoStart(VisitorCase<ObjectId> which)
    {
        if (which.Value.LevelId != gameLevel.CurrentLevel)
            return;
        if (TryGetObject(which.Value.Id, out var mapObject))
            mapObject.DoAction(isAuto: true);
        else
            Log.Error($"ObjectController, no object with id {which.Value.Id}");
    }
}
