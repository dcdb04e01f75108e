using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// Buying what is missing in an episode's collections.
public static class CollectionPurchases
{
    /// What everything still missing costs.
    public static Reward GetRestCost(this IGameCollections collections, LibChapter libEpisode, int episodeId, CollectionItemType type) =>
        CountMissing(collections, episodeId, type) * libEpisode.GetCollectionItemCost(episodeId, type);

    /// Buys it all, piece by piece, since the server knows no other way. Nothing when the player can't pay for the whole.
    public static bool BuyRestOfCollection(
        this ITransactionController transactions, IGameCollections collections, IPayable payable, LibChapter libEpisode, int episodeId, CollectionItemType type)
    {
        if (!payable.CheckCost(collections.GetRestCost(libEpisode, episodeId, type)))
            return false;
        for (var missing = CountMissing(collections, episodeId, type); missing > 0; missing--)
        {
            var next = collections.GetEpisodeCollection(episodeId, type).First(item => !collections.IsItemCollected(item.Id));
            transactions.StartTransaction(BuyCollectionItemTransaction.Create(next.Id));
        }
        return true;
    }

    /// A double doesn't stand in for another piece.
    static int CountMissing(IGameCollections collections, int episodeId, CollectionItemType type) =>
        collections.GetEpisodeCollection(episodeId, type).Sum(item => Math.Max(0, item.Count - collections.GetScrollsCount(item.Id)));
}
