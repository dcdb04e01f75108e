using System.Diagnostics.CodeAnalysis;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Model;

/// Several map objects that make up something larger with a state of its own, such as a building site.
public interface IMetaItem
{
    /// A record that was made for the answer isn't kept.
    MetaObjectData GetOrCreateItem(int metaId);
    bool TryGetItem(int metaId, out MetaObjectData data);

    /// The map shows this meta object, made up of these map objects.
    void Init(int metaId, IReadOnlyList<ObjectId> mapObjects);

    /// Those with a record.
    IEnumerable<MetaObjectData> EachItem { get; }

    bool IsPartOf(ObjectId mapObject);
    IReadOnlyList<StateAction> GetActions(ObjectId mapObject);

    /// Only what the map has shown since the start is found.
    bool TryGetMetaObject(int metaId, [NotNullWhen(true)] out MetaObject? metaObject);

    /// Of each state.
    IReadOnlyList<RandomReward> GetStatesReward(int metaId);
}

/// For transactions only.
public interface IMetaItemInternal : IMetaItem
{
    bool MetaStateValid(int metaId, int mapObjectState);

    /// Moves the meta object on when it waits for this state of the map object.
    bool ItemChangeState(ObjectId mapObject, int mapObjectState);

    /// Moves it on when it waits for the map object to be deleted.
    bool DeleteItem(ObjectId mapObject);
    bool IsValidTrigger(ObjectId mapObject, int mapObjectState, bool isDelete);

    /// Draws the reward, anew at every call: not for previews.
    Reward GetReward(ObjectId mapObject);
}

/// What the map scene offers its objects; it passes everything on to IMetaItem.
public interface IMetaObjectAdapter
{
    MetaObjectData GetItem(int metaId);
    void Init(int metaId, IReadOnlyList<ObjectId> mapObjects);
    bool IsPartOf(ObjectId mapObject);
    IReadOnlyList<StateAction> GetActions(ObjectId mapObject);
}

public sealed class MetaObjectContainer : BaseModel, IMetaItemInternal
{
    [Inject] readonly LibMetaItems libMetaItems = null!;
    [Inject] readonly IGeneratorInternal generator = null!;

    readonly MetaObjectStorage storage;

    // Only of what the map has shown.
    readonly Dictionary<int, MetaObject> metaModels = [];
    readonly Dictionary<ObjectId, int> objToMeta = [];

    public MetaObjectContainer(Storage database)
    {
        storage = new(database);
        database.Undo.TakenBack += ReadStates;
    }

    public override void Init() => storage.Fill();

    void ReadStates()
    {
        foreach (var (metaId, meta) in metaModels)
            meta.State = GetOrCreateItem(metaId).State;
    }

    public void Init(int metaId, IReadOnlyList<ObjectId> mapObjects)
    {
        var data = GetOrCreateItem(metaId);
        if (libMetaItems[metaId] is not { } libItem)
        {
            Log.Error($"Meta item {data.LibId} has no library data");
            return;
        }
        foreach (var mapObject in mapObjects)
            objToMeta[mapObject] = metaId;
        metaModels[metaId] = new(data.State, mapObjects, libItem.States ?? []);
    }

    public IEnumerable<MetaObjectData> EachItem => storage.metaItems.Values;

    public bool TryGetItem(int metaId, out MetaObjectData data) => storage.metaItems.TryGetValue(metaId, out data);
    public MetaObjectData GetOrCreateItem(int metaId) => TryGetItem(metaId, out var data) ? data : new(metaId);

    public bool TryGetMetaObject(int metaId, [NotNullWhen(true)] out MetaObject? metaObject) => metaModels.TryGetValue(metaId, out metaObject);

    /// The meta object that a map object belongs to.
    MetaObject? Of(ObjectId mapObject) => objToMeta.TryGetValue(mapObject, out var metaId) ? metaModels[metaId] : null;

    public bool IsPartOf(ObjectId mapObject) => objToMeta.ContainsKey(mapObject);
    public IReadOnlyList<StateAction> GetActions(ObjectId mapObject) => Of(mapObject)?.GetActions() ?? MetaObject.NoActions;
    public IReadOnlyList<RandomReward> GetStatesReward(int metaId) => metaModels.TryGetValue(metaId, out var meta) ? meta.GetStatesReward() : [];
    public Reward GetReward(ObjectId mapObject) => RandomRewardHelper.GetRewardFromRandom(generator, Of(mapObject)?.GetReward() ?? RandomReward.Empty);

    public bool MetaStateValid(int metaId, int mapObjectState) =>
        metaModels.TryGetValue(metaId, out var meta) && meta.CheckStateTrigger(mapObjectState);

    public bool IsValidTrigger(ObjectId mapObject, int mapObjectState, bool isDelete) =>
        Of(mapObject)?.IsValidAction(mapObjectState, isDelete) == true;

    public bool ItemChangeState(ObjectId mapObject, int mapObjectState) => MoveOn(mapObject, mapObjectState, isDelete: false);
    public bool DeleteItem(ObjectId mapObject) => MoveOn(mapObject, 0, isDelete: true);

    bool MoveOn(ObjectId mapObject, int mapObjectState, bool isDelete)
    {
        if (Of(mapObject) is not { } meta || !meta.TryMoveOn(mapObjectState, isDelete))
            return false;
        var metaId = objToMeta[mapObject];
        storage.metaItems[metaId] = GetOrCreateItem(metaId) with { State = meta.State };
        return true;
    }
}
