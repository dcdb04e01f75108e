using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Transactions;

/// The player uses something on the map: pays for its state, gets what it gives, and the design's actions of that state
/// follow. That the thing changes is one of them.
public sealed class UseItemTransaction : BaseTransaction
{
    [Inject] readonly IExternalCmdController externalCmdController = null!;
    [Inject] readonly ITransactionController transactionController = null!;
    [Inject] readonly IGameLevel gameLevel = null!;
    [Inject] readonly IMetaItemInternal metaItem = null!;
    [Inject] readonly IQuestControllerInternal questController = null!;
    [Inject] readonly IPayableMutable payable = null!;
    [Inject] readonly IAllMapObjectsInternal allInfoMapObject = null!;
    [Inject] readonly IGameCollections gameCollections = null!;

    int mapObjId;
    MapItemType mapItemType;
    bool isAuto;
    string? soundEvent;

    IMapObjectInternal? mapObjects;
    ObjectId objectId;
    StateInfo? state;
    Reward givenReward = Reward.CreateEmpty();

    /// Automatic: the thing's state wanted it, not the player. The sound is heard with the reward.
    public static UseItemTransaction Create(int mapObjId, MapItemType type, bool isAuto = false, string? soundEvent = null) =>
        new() { mapObjId = mapObjId, mapItemType = type, isAuto = isAuto, soundEvent = soundEvent };

    protected internal override void OnBind() => mapObjects = allInfoMapObject.GetMapObjectInternal(mapItemType);

    protected internal override bool IsValid()
    {
        objectId = new(mapObjId, gameLevel.CurrentLevel);
        state = mapObjects?.GetObjectState(objectId);
        return state != null && payable.CheckCost(state.Cost) && !mapObjects!.GetOrCreateObject(objectId).IsDeleted; // a second tap comes too late
    }

    protected internal override ICommand? CreateCommand(string hash)
    {
        if (!isAuto)
            return new UseItemCommand(mapItemType == MapItemType.SimpleItem, mapObjects!.GetLibId(objectId), objectId.LevelId, mapObjId, hash);
        Log.Error($"Object {objectId} was used by itself outside of any transaction: the server won't hear of it");
        return null;
    }

    protected override void ClassSpecificExecute()
    {
        var stateBefore = mapObjects!.GetOrCreateObject(objectId).State;
        var movesMetaObject = mapItemType != MapItemType.SimpleItem && metaItem.IsPartOf(objectId)
            && metaItem.IsValidTrigger(objectId, stateBefore, isDelete: false);

        givenReward = mapObjects.GetObjectReward(objectId); // drawn while the price can still be paid
        if (movesMetaObject)
            givenReward += metaItem.GetReward(objectId);
        payable.ApplyCost(state!.Cost);
        payable.ApplyReward(givenReward);
        if (mapItemType != MapItemType.SimpleItem)
            GiveCollectionReward();
        if (!givenReward.IsEmpty)
            Show(new ShowRewardActionData(mapObjId, givenReward, OnShowRewardFinished, IsForQuest(givenReward), soundEvent));

        externalCmdController.CreateTransactions(state.Actions, objectId, mapItemType, Silence);
        if (movesMetaObject)
            transactionController.StartTransaction(MetaChangeTransaction.Create(mapObjId, stateBefore));
    }

    void GiveCollectionReward()
    {
        var (artifacts, scrolls) = gameCollections.AddCollectionReward(mapObjects!.GetObjectCollectionReward(objectId));
        foreach (var pieces in (Reward[])[artifacts, scrolls])
            if (!pieces.IsEmpty)
                Show(new ShowCollectionOnDropActionData(pieces, mapObjId, soundEvent));
    }

    /// The player always sees what is given, also when the rest is silent.
    void Show(ActionDataBase action) => transactionController.StartVisualTransaction(action);

    bool IsForQuest(Reward reward)
    {
        foreach (var (itemId, _) in reward.Each)
            if (questController.GetQuestForRequirement(new RewardForQuestVisitor(itemId)) > 0)
                return true;
        return false;
    }

    void OnShowRewardFinished() => questController.EnableCheckQuests(true);

    protected override void RegisterParams() => LogInfo(("type", mapItemType), ("objectId", objectId), ("reward", givenReward));
}
