/*
 * Takes the cost of one collection item from the player and adds the item to the collections. The
 * cost depends on the item's episode and type, and is looked up anew at each use.
 */
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// Buys one piece of a scroll or an artifact that isn't complete yet.
public sealed class BuyCollectionItemTransaction : BaseTransaction
{
    [Inject] readonly IGameCollections gameCollections = null!;
    [Inject] readonly IPayableMutable payable = null!;
    [Inject] readonly LibChapter libEpisode = null!;
    [Inject] readonly LibCollections libCollections = null!;

    int collectionItemId;

    public static BuyCollectionItemTransaction Create(int collectionItemId) => new() { collectionItemId = collectionItemId };

    /// <summary>
    /// None when the library has no item with this id. IsValid refuses that case, which is why the
    /// execution can take the cost as given.
    /// </summary>
    Reward? Cost => libCollections[collectionItemId] is { } item ? libEpisode.GetCollectionItemCost(item.EpisodeId, item.Type) : null;

    protected internal override bool IsValid() => Cost is { } cost && !gameCollections.IsItemCollected(collectionItemId) && payable.CheckCost(cost);
    protected internal override ICommand? CreateCommand(string hash) => new BuyCollectionItemCommand(collectionItemId, hash);

    protected override void ClassSpecificExecute()
    {
        payable.ApplyCost(Cost!);
        gameCollections.AddCollectionItem(collectionItemId);
    }

    protected override void RegisterParams() => LogInfo(("collectionItemId", collectionItemId));
}
