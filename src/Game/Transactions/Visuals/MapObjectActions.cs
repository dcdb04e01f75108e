using Cloudlift.Game.Library;

namespace Cloudlift.Game.Transactions;

// What happens to the things on the map. With a LibId of 0 it happens to the one object MapObjectId;
// else to the objects of that library id on the current level, and MapObjectId is 0.
// NeedNavigation: the camera goes there first.

/// ObjectIds are the objects that go on, and NextStates the state of each after it; -1 for one that can't.
public sealed record MapItemNextStateActionData(int MapObjectId, uint LibId, bool NeedNavigation, int[] ObjectIds, int[] NextStates)
    : ActionDataBase(VisualActionType.NextState, BlocksTouch: true);

/// By library id, only the first object goes.
public sealed record MapItemDeleteActionData(int MapObjectId, uint LibId, bool NeedNavigation)
    : ActionDataBase(VisualActionType.DeleteItem, BlocksTouch: true);

public sealed record MapItemSetStateActionData(uint LibId, int State, bool NeedNavigation)
    : ActionDataBase(VisualActionType.SetState, BlocksTouch: true);

/// What using an object has paid flies to the player; then OnShowReward is called.
/// Blocks touches when a quest waits for any of it.
public sealed record ShowRewardActionData(int MapObjectId, Reward Reward, Action? OnShowReward, bool BlocksTouch, string? SoundEvent)
    : ActionDataBase(VisualActionType.ShowReward, BlocksTouch);

/// Pieces of a collection drop out of the object: artifacts or scrolls, never both.
public sealed record ShowCollectionOnDropActionData(Reward Reward, int MapObjectId, string? SoundEvent)
    : ActionDataBase(VisualActionType.ShowCollectionOnDrop);

public sealed record HighlightMapObjectsActionData(IReadOnlyList<int> MapObjects, bool ShowPrice)
    : ActionDataBase(VisualActionType.HighlightMapObjects);

/// The clouds part at an entry point; or, unlocked, the player can go there from now on.
public sealed record EntryPointActionData(string Uid, bool IsUnlock)
    : ActionDataBase(IsUnlock ? VisualActionType.EntryPointUnlock : VisualActionType.EntryPointMove, BlocksTouch: true);
