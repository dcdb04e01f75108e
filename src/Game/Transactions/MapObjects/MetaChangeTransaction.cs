using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Transactions;

/// Something has happened to a map object: the meta object that it is a part of may go on, and then does what the design says.
public sealed class MetaChangeTransaction : BaseTransaction
{
    [Inject] readonly IMetaItemInternal metaItem = null!;
    [Inject] readonly IExternalCmdController externalCmdController = null!;
    [Inject] readonly IGameLevel gameLevel = null!;

    int mapObjId;
    int objState;
    bool isDelete;

    public static MetaChangeTransaction Create(int mapObjId, int objState) => new() { mapObjId = mapObjId, objState = objState };

    internal static MetaChangeTransaction Create(IReadOnlyDictionary<string, object?> parameters) => new()
    {
        mapObjId = parameters.GetOrDefault("mapObjId", 0),
        objState = parameters.GetOrDefault("state", 0),
        isDelete = parameters.GetOrDefault("isDelete", false),
    };

    protected internal override bool IsValid() => isDelete || objState >= 0;

    protected override void ClassSpecificExecute()
    {
        var id = new ObjectId(mapObjId, gameLevel.CurrentLevel);
        var actions = metaItem.GetActions(id); // of the state that ends now
        if (isDelete ? metaItem.DeleteItem(id) : metaItem.ItemChangeState(id, objState))
            externalCmdController.CreateTransactions(actions, id, MapItemType.QuestItem, silence: false);
    }

    protected override void RegisterParams() => LogInfo(("mapObjId", mapObjId), ("state", objState), ("isDelete", isDelete));
}
