using Cloudlift.Game.DataModel;
using Cloudlift.Game.Library;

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

    /// Forgets the objects of all levels but the current one.
    void ChapterChange(VisitorCase<int> episode);

    /// Those with a record.
    IEnumerable<MapObject> EachItem { get; }

    /// The first of EachItem with this library id.
    bool TryGetByLibId(int libId, out MapObject mapObject);

    /// The first of EachItem with this number, whatever its level.
    bool TryGetByNumber(int number, out MapObject mapObject);

    /// A record that was made for the answer isn't kept. It is invalid when the map never checked the object in.
    MapObject GetOrCreateObject(ObjectId id);
    StateInfo? GetObjectState(ObjectId id);

    /// 0 when the map never checked it in.
    uint GetLibId(ObjectId id);
    bool IsReady(ObjectId id);

    /// The player can pay for its next state.
    bool CanUseObject(ObjectId id);

    /// Draws the reward, anew at every call: not for previews.
    Reward GetObjectReward(ObjectId id);
    Reward GetObjectCollectionReward(ObjectId id);

    /// The map shows this object. The first library id given counts.
    void CheckIn(ObjectId id, uint libId);
    void DeleteObject(ObjectId id);
    void CheckItemsRequirement(VisitorFlags flags);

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
