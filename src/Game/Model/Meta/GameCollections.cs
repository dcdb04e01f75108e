using Cloudlift.Game.Library;

namespace Cloudlift.Game.Model;

/// The artifacts and scrolls of each episode. Of every item there are three counts: how many the player holds,
/// how many weren't presented as new yet, and how many weren't looked at.
public interface IGameCollections
{
    event Action<VisitorCase<CollectionItemType>>? OnGameCollectionChanged;

    /// A collection's reward was received.
    event Action<VisitorCase<CollectionItemType>>? OnGameCollectionStatusChanged;

    /// Carries the item, or -1 for all.
    event Action<int>? OnViewItem;
    event Action<CollectionItemType>? OnShowNewItem;

    IEnumerable<GameCollectionItem> GetEpisodeCollection(int episodeId, CollectionItemType type);

    /// Have may be above Total.
    (int Have, int Total) GetCollectionStatus(int episodeId, CollectionItemType type);

    /// How many of any item are held.
    int GetScrollsCount(int itemId);
    bool IsCollectionRewardReceived(int episodeId, CollectionItemType type);
    bool IsEmpty { get; }
    bool HaveAny(CollectionItemType type);

    /// Exactly one kind of item of this type is held.
    bool IsFirstItem(CollectionItemType type);
    bool IsItemCollected(int itemId);
    Reward GetEpisodeReward(int episodeId, CollectionItemType type);
    bool IsEpisodeCompleted(int episodeId);

    /// 0 when none is held.
    int GetLastCollected(int episodeId, CollectionItemType type);
    bool HaveNewItems(int episodeId, CollectionItemType type);
    bool HaveUnviewedItems(int episodeId, CollectionItemType type);
    bool IsUnviewedItem(int itemId);

    // For transactions only.

    /// Keeps what was found on the map, and answers it by type.
    (Reward Artifacts, Reward Scrolls) AddCollectionReward(Reward reward);
    void CompleteCollection(int episodeId, CollectionItemType type);
    void AddCollectionItem(int itemId);

    /// Pays the reward of a collection. The caller makes sure that it is complete; a second time pays nothing.
    Reward ApplyEpisodeReward(int episodeId, CollectionItemType type);

    // For the collections window.

    /// Each item as often as it is new; they aren't new any more then.
    List<int> ExtractNewItems(int episodeId, CollectionItemType type);
    void ViewItem(int itemId);
    void ClearUnviewedItems();
}
