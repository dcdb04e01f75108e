using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Model;

/// The objects of one kind that stand on the map, with their states. What was never changed has no record yet:
/// it reads as state 0 once the map has checked it in.
public interface IMapObjectGlobal
{
    /// A deletion carries the flag IsDeleted when the object was deleted already.
    event Action<VisitorCase<ObjectId>>? OnDelete;
    event Action<VisitorCase<ObjectId>>? OnChanged;
    event Action? OnChangedMap;

    /// The object's state wants to be used at once, without the player.
    event Action<VisitorCase<ObjectId>>? OnAutoStart;

    /// Forgets the objects of all levels but the current one. The model does it by itself when the episode changes.
    void ChapterChange(VisitorCase<int> episode);

    /// Those with a record.
    IEnumerable<MapObject> EachItem { get; }

    /// The first of EachItem with this library id.
    bool TryGetByLibId(int libId, out MapObject mapObject);

    /// Only one with a record is found.
    bool TryGetObject(ObjectId id, out MapObject mapObject);

    /// Also what nobody has touched yet, if the map has checked it in.
    bool TryGetOnMap(int libId, out MapObject mapObject);

    /// A record that was made for the answer isn't kept. It is invalid when the map never checked the object in.
    MapObject GetOrCreateObject(ObjectId id);
    StateInfo? GetObjectState(ObjectId id);

    /// 0 when the map never checked it in.
    uint GetLibId(ObjectId id);

    /// The player can pay for its next state.
    bool CanUseObject(ObjectId id);

    /// Draws the reward, anew at every call: not for previews.
    Reward GetObjectReward(ObjectId id);
    Reward GetObjectCollectionReward(ObjectId id);

    /// The map shows this object. The first library id given counts.
    void CheckIn(ObjectId id, uint libId);
    void DeleteObject(ObjectId id);

    /// Raises OnAutoStart when the object's state asks for it.
    void CheckAutoStartAction(ObjectId id);
}

/// What a step to the next state came to; State is -1 when it failed.
public readonly record struct NextStateResult(bool IsOk, int State, ObjectId Id);

/// For transactions only. What goes by library id concerns the objects of the current exploration level.
public interface IMapObjectInternal : IMapObjectGlobal
{
    /// The same as NextState, without doing it.
    NextStateResult GetNextState(ObjectId id);
    NextStateResult NextState(ObjectId id);

    /// One for each object.
    NextStateResult[] GetNextStatesByLibId(uint libId);
    NextStateResult[] NextStateByLibId(uint libId);

    /// Only the first one.
    bool DeleteByLibId(uint libId);

    /// All of them; false when one fails.
    bool SetStateByLibId(uint libId, int state);
}

/// One kind of map object, over the storage that keeps its states.
public sealed class MapObjectContainer(MapItemType type, BaseModelStorage storage, LocalDictionary<ObjectId, MapObject> objects)
    : BaseModel, IMapObjectInternal
{
    [Inject] readonly LibAllMapItems libAllMapItems = null!;
    [Inject] readonly IPayable payable = null!;
    [Inject] readonly IGeneratorInternal generator = null!;
    [Inject] readonly IGameLevel gameLevel = null!;

    readonly Dictionary<int, ObjectId> firstByLibId = []; // quests look for objects at every change

    readonly Dictionary<ObjectId, uint> checkedIn = []; // library ids of what the map has shown, on any level

    public event Action<VisitorCase<ObjectId>>? OnDelete;
    public event Action<VisitorCase<ObjectId>>? OnChanged;
    public event Action? OnChangedMap;
    public event Action<VisitorCase<ObjectId>>? OnAutoStart;

    LibMapItems? LibItems => libAllMapItems[type];

    public override void Init()
    {
        storage.Fill();
        FindFirstOnes();
    }

    internal void FindFirstOnes()
    {
        firstByLibId.Clear();
        foreach (var (id, item) in objects)
            firstByLibId.TryAdd((int)item.LibId, id);
    }

    public IEnumerable<MapObject> EachItem => objects.Values;

    public bool TryGetByLibId(int libId, out MapObject mapObject)
    {
        mapObject = default;
        return firstByLibId.TryGetValue(libId, out var id) && objects.TryGetValue(id, out mapObject);
    }

    public bool TryGetObject(ObjectId id, out MapObject mapObject) => objects.TryGetValue(id, out mapObject);

    public bool TryGetOnMap(int libId, out MapObject mapObject)
    {
        if (TryGetByLibId(libId, out mapObject))
            return true;
        foreach (var (id, itsLibId) in checkedIn)
            if (itsLibId == libId)
            {
                mapObject = GetOrCreateObject(id);
                return true;
            }
        return false;
    }

    public void CheckIn(ObjectId id, uint libId) => checkedIn.TryAdd(id, libId);
    public uint GetLibId(ObjectId id) => checkedIn.GetValueOrDefault(id);

    public MapObject GetOrCreateObject(ObjectId id) => objects.TryGetValue(id, out var item) ? item : new(id, GetLibId(id));

    public StateInfo? GetObjectState(ObjectId id) => GetOrCreateObject(id) is { IsValid: true } item ? LibItems?[(int)item.LibId, item.State] : null;

    public bool CanUseObject(ObjectId id) => GetObjectState(id) is not { } state || payable.CheckCost(state.Cost);

    public Reward GetObjectReward(ObjectId id) => GetObjectState(id) is { } state && payable.CheckCost(state.Cost)
        ? RandomRewardHelper.GetRewardFromRandom(generator, state.Reward)
        : Reward.CreateEmpty();

    public Reward GetObjectCollectionReward(ObjectId id) => GetObjectState(id) is { } state
        ? RandomRewardHelper.GetCollectionRewardFromRandom(generator, state.Reward)
        : Reward.CreateEmpty();

    public NextStateResult GetNextState(ObjectId id)
    {
        var item = GetOrCreateObject(id);
        if (!item.IsValid)
            return Failed(id);
        if (LibItems?[(int)item.LibId, item.State + 1] is not null)
            return new(true, item.State + 1, id);
        Log.Error($"[MODEL] MapItemState is invalid {item}");
        return Failed(id);
    }

    public NextStateResult NextState(ObjectId id)
    {
        var next = GetNextState(id);
        return next.IsOk && SetState(id, next.State) ? next : Failed(id);
    }

    static NextStateResult Failed(ObjectId id) => new(false, -1, id);

    public NextStateResult[] GetNextStatesByLibId(uint libId) => [.. Here(libId).Select(GetNextState)];
    public NextStateResult[] NextStateByLibId(uint libId) => [.. Here(libId).Select(NextState)];
    public bool SetStateByLibId(uint libId, int state) => Here(libId).Select(id => SetState(id, state)).ToArray().All(isOk => isOk);

    public bool DeleteByLibId(uint libId)
    {
        if (Here(libId).FirstOrDefault() is { Id: not 0 } id)
        {
            DeleteObject(id);
            return true;
        }
        Log.Error($"[MODEL] DeleteByLibId, no item with libId {libId}");
        return false;
    }

    /// As the map has checked them in. A list of its own, since a changed object may have others checked in.
    List<ObjectId> Here(uint libId)
    {
        var level = gameLevel.CurrentLevel;
        return [.. checkedIn.Where(entry => entry.Value == libId && entry.Key.LevelId == level).Select(entry => entry.Key)];
    }

    bool SetState(ObjectId id, int state)
    {
        var item = GetOrCreateObject(id);
        if (!item.IsValid || !Store(id, item with { State = state }) || LibItems?[(int)item.LibId, state] is null)
            return false;
        CheckAutoStartAction(id);
        OnChanged.Tell(new(id, VisitorFlags.MapItem));
        OnChangedMap.Tell();
        return true;
    }

    /// Only quest items start by themselves.
    public void CheckAutoStartAction(ObjectId id)
    {
        if (type == MapItemType.QuestItem && GetObjectState(id) is { IsAutoStart: true })
            OnAutoStart.Tell(new(id, VisitorFlags.MapItem));
    }

    public void DeleteObject(ObjectId id)
    {
        var item = GetOrCreateObject(id);
        if (!item.IsValid)
            return;
        if (item.IsDeleted)
            OnDelete.Tell(new(id, VisitorFlags.IsDeleted));
        else if (Store(id, item with { IsDeleted = true }))
            OnDelete.Tell(new(id, VisitorFlags.MapItem));
    }

    bool Store(ObjectId id, MapObject item)
    {
        if (!item.IsValid)
            return Refuse($"[MODEL] MapItemState is invalid {item}");
        if (LibItems?[(int)item.LibId] is not { } libItem)
            return Refuse($"[MODEL] Item {item} is unknown");
        var (lowest, highest) = libItem.States is { Length: > 0 } states ? (states[0].Order, states[^1].Order) : (0, 0);
        if (item.State < lowest || item.State > highest)
            return Refuse($"[MODEL] Item {item} has incorrect state");
        objects[id] = item;
        firstByLibId.TryAdd((int)item.LibId, id);
        return true;
    }

    static bool Refuse(string reason)
    {
        Log.Error(reason);
        return false;
    }

    public void ChapterChange(VisitorCase<int> episode)
    {
        var level = gameLevel.CurrentLevel;
        foreach (var id in objects.Keys.Where(id => id.LevelId != level).ToList())
            objects.Remove(id);
        FindFirstOnes();
    }
}
