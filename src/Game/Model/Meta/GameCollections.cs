/*
 * Tracks collection items in three saved counts keyed by item id, plus a list of the collections
 * whose reward was paid. Items come in through the methods for transactions, which look them up in
 * the library and raise the counts. The status methods compare what is held with what the library
 * asks for, and ApplyEpisodeReward pays a collection and records it. The collections window then
 * empties the other two counts: ExtractNewItems takes the new ones, ViewItem and
 * ClearUnviewedItems the unviewed ones, and what is held stays as it was. Init has to fill all
 * four storages.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;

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

    /// It is complete, and its chest is still shut.
    bool IsRewardReady(int episodeId, CollectionItemType type);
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

public sealed class GameCollections(Storage storage) : BaseModel, IGameCollections
{
    const int AllItems = -1;

    static readonly CollectionItemType[] Types = Enum.GetValues<CollectionItemType>();

    [Inject] readonly LibCollections libCollections = null!;
    [Inject] readonly LibChapter libEpisode = null!;
    [Inject] readonly IPayableMutable payable = null!;

    /// <summary>
    /// A list with an entry for each paid collection, found by episode and by the name of the type;
    /// renaming a CollectionItemType value would therefore orphan saved entries.
    /// </summary>
    readonly CollectionStatusStorage received = new(storage);
    readonly CollectionItemsStorage held = new(storage);
    readonly CollectionNewItemsStorage newItems = new(storage);
    /// <summary>
    /// Here the presence of the key decides, not its count: an item is unviewed as long as it has
    /// an entry.
    /// </summary>
    readonly CollectionUnviewedItemsStorage unviewed = new(storage);

    /// <summary>
    /// Told once for each known entry of a reward in AddCollectionReward; CompleteCollection and
    /// AddCollectionItem change counts without it.
    /// </summary>
    public event Action<VisitorCase<CollectionItemType>>? OnGameCollectionChanged;
    public event Action<VisitorCase<CollectionItemType>>? OnGameCollectionStatusChanged;
    public event Action<int>? OnViewItem;
    public event Action<CollectionItemType>? OnShowNewItem;

    public override void Init()
    {
        received.Fill();
        held.Fill();
        newItems.Fill();
        unviewed.Fill();
    }

    /// <summary>
    /// The query is lazy and runs over the library anew at each enumeration, so callers may change
    /// the saved counts while they loop over it.
    /// </summary>
    public IEnumerable<GameCollectionItem> GetEpisodeCollection(int episodeId, CollectionItemType type) =>
        libCollections.EachItem.Where(item => item.EpisodeId == episodeId && item.Type == type);

    /// <summary>
    /// Sums over the items of the collection: with two items that need 1 and 2, and one of each
    /// held, the answer is (2, 3). A collection without items gives (0, 0).
    /// </summary>
    public (int Have, int Total) GetCollectionStatus(int episodeId, CollectionItemType type)
    {
        var (have, total) = (0, 0);
        foreach (var item in libCollections.EachItem)
            if (item.EpisodeId == episodeId && item.Type == type)
                (have, total) = (have + GetScrollsCount(item.Id), total + item.Count);
        return (have, total);
    }

    public int GetScrollsCount(int itemId) => Count(held.Data, itemId);
    public bool IsEmpty => held.Data.Count == 0;
    public bool HaveAny(CollectionItemType type) => held.Data.Keys.Any(id => IsOf(id, type));
    /// <summary>
    /// Counts the kinds, not the pieces: five of a single scroll still make this true, one each of
    /// two scrolls doesn't. Ids that the library doesn't know match no type.
    /// </summary>
    public bool IsFirstItem(CollectionItemType type) => held.Data.Keys.Count(id => IsOf(id, type)) == 1;
    /// <summary>
    /// Compares the single item with its own required count: 2 held of 3 is false, 3 or more is
    /// true, and an unknown id is false.
    /// </summary>
    public bool IsItemCollected(int itemId) => libCollections[itemId] is { } item && GetScrollsCount(itemId) >= item.Count;
    /// <summary>
    /// Takes the last matching key in the order in which the storage lists them, so the answer
    /// depends on that order and not on a time of collection.
    /// </summary>
    public int GetLastCollected(int episodeId, CollectionItemType type) => held.Data.Keys.LastOrDefault(id => IsOf(id, episodeId, type));

    /// <summary>
    /// A type without items in this episode gives 0 of 0 and doesn't stand in the way, whereas
    /// IsRewardReady refuses that case.
    /// </summary>
    public bool IsEpisodeCompleted(int episodeId)
    {
        foreach (var type in Types)
            if (GetCollectionStatus(episodeId, type) is var (have, total) && have < total)
                return false;
        return true;
    }

    public (Reward Artifacts, Reward Scrolls) AddCollectionReward(Reward reward)
    {
        var (artifacts, scrolls) = (Reward.CreateForCollection(), Reward.CreateForCollection());
        foreach (var (itemId, amount) in reward.Each)
        {
            // An unknown id is logged and left out of both answers and all counts; the rest of the
            // reward is still processed.
            if (Find(itemId) is not { } item)
                continue;
            (item.Type == CollectionItemType.Artifact ? artifacts : scrolls)[itemId] += amount;
            Log.Info($"Receiving collection item, type: <b>{item.Type}</b>, id: <b>{itemId}</b>, count: <b>{amount}</b>");
            Add(held.Data, itemId, amount);
            Add(newItems.Data, itemId, amount);
            Add(unviewed.Data, itemId, amount);
            // Comes after the three counts are raised, so that a handler that asks for them sees
            // this item included. Later entries of the same reward aren't counted yet.
            OnGameCollectionChanged.Tell(new(item.Type, VisitorFlags.MapItem));
        }
        return (artifacts, scrolls);
    }

    public void AddCollectionItem(int itemId)
    {
        if (Find(itemId) is not { } item)
            return;
        Add(held.Data, itemId, 1);
        Add(newItems.Data, itemId, item.Count);
    }

    public void CompleteCollection(int episodeId, CollectionItemType type)
    {
        foreach (var item in GetEpisodeCollection(episodeId, type))
        {
            // Must come before held is overwritten, because the difference is what was missing:
            // with 1 held of 3, two become new. After the next line it would be 0.
            Add(newItems.Data, item.Id, item.Count - GetScrollsCount(item.Id));
            held.Data[item.Id] = item.Count;
        }
    }

    public bool IsCollectionRewardReceived(int episodeId, CollectionItemType type)
    {
        foreach (var entry in received.Data)
            if (entry.episodeId == episodeId && entry.collectionType == type.ToString())
                return entry.rewardReceived;
        return false;
    }

    /// <summary>
    /// At least one piece must be held, or an episode without such items would be ready at 0 of 0.
    /// With a total of 5, having 4 isn't enough, while 5 or 6 is.
    /// </summary>
    public bool IsRewardReady(int episodeId, CollectionItemType type) =>
        GetCollectionStatus(episodeId, type) is ( > 0 and var have, var total) && have >= total && !IsCollectionRewardReceived(episodeId, type);

    public Reward GetEpisodeReward(int episodeId, CollectionItemType type) => libEpisode[episodeId] is { } episode
        ? Reward.CreateWithReward(type == CollectionItemType.Scroll ? episode.ScrollReward : episode.ArtifactReward)
        : Reward.CreateEmpty();

    public Reward ApplyEpisodeReward(int episodeId, CollectionItemType type)
    {
        if (IsCollectionRewardReceived(episodeId, type))
            return Reward.CreateEmpty();
        var reward = GetEpisodeReward(episodeId, type);
        // Leaves before anything is recorded, so a collection with an empty reward doesn't count
        // as received.
        if (reward.IsEmpty)
        {
            Log.Info($"Empty collection reward for episode: <b>{episodeId}</b>, collectionType: <b>{type}</b>");
            return reward;
        }
        payable.ApplyReward(reward);
        // Recorded before the event, so that handlers already find the reward received.
        received.Data.Add(new() { episodeId = episodeId, collectionType = type.ToString(), rewardReceived = true });
        OnGameCollectionStatusChanged.Tell(new(type, VisitorFlags.MapItem));
        Log.Info($"Receiving collection reward for episode: <b>{episodeId}</b>, collectionType: <b>{type}</b>");
        return reward;
    }

    public bool HaveNewItems(int episodeId, CollectionItemType type) => newItems.Data.Keys.Any(id => IsOf(id, episodeId, type));

    public List<int> ExtractNewItems(int episodeId, CollectionItemType type)
    {
        var extracted = new List<int>();
        // The copy is needed because the loop removes entries from the dictionary that it reads.
        foreach (var (itemId, count) in newItems.Data.Where(entry => IsOf(entry.Key, episodeId, type)).ToArray())
        {
            newItems.Data.Remove(itemId);
            // A count of 2 for item 7 adds 7 twice. A count of zero or below adds nothing, though
            // its entry is gone all the same.
            extracted.AddRange(Enumerable.Repeat(itemId, Math.Max(0, count)));
        }
        if (extracted.Count > 0)
            OnShowNewItem.Tell(type);
        return extracted;
    }

    public bool HaveUnviewedItems(int episodeId, CollectionItemType type) => unviewed.Data.Keys.Any(id => IsOf(id, episodeId, type));
    public bool IsUnviewedItem(int itemId) => unviewed.Data.ContainsKey(itemId);

    public void ViewItem(int itemId)
    {
        // Drops the whole entry however high its count is. The event follows even when the item
        // had no entry.
        unviewed.Data.Remove(itemId);
        OnViewItem.Tell(itemId);
    }

    public void ClearUnviewedItems()
    {
        unviewed.Data.Clear();
        OnViewItem.Tell(AllItems);
    }

    GameCollectionItem? Find(int itemId)
    {
        var item = libCollections[itemId];
        if (item is null)
            Log.Error($"No in lib collection item {itemId}");
        return item;
    }

    bool IsOf(int itemId, CollectionItemType type) => libCollections[itemId]?.Type == type;
    bool IsOf(int itemId, int episodeId, CollectionItemType type) => libCollections[itemId] is { } item && item.EpisodeId == episodeId && item.Type == type;

    static int Count(LocalDictionary<int, int> counts, int itemId) => counts.TryGetValue(itemId, out var count) ? count : 0;
    /// <summary>
    /// Starts from 0 when there is no entry, and accepts negative amounts; an entry that reaches 0
    /// stays in the dictionary.
    /// </summary>
    static void Add(LocalDictionary<int, int> counts, int itemId, int amount) => counts[itemId] = Count(counts, itemId) + amount;
}
