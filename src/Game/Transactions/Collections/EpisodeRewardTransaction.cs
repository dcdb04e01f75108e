using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// Pays the reward for an episode's complete scrolls or artifacts, once.
public sealed class EpisodeRewardTransaction : BaseTransaction
{
    [Inject] readonly IGameCollections gameCollections = null!;

    int episodeId;
    CollectionItemType collectionItemType;

    /// What was paid; empty when nothing was. Read it after the transaction was started.
    public Reward EpisodeReward { get; private set; } = Reward.CreateEmpty();

    public static EpisodeRewardTransaction Create(int episodeId, CollectionItemType type) => new() { episodeId = episodeId, collectionItemType = type };

    protected internal override bool IsValid() => episodeId != 0 && !gameCollections.IsCollectionRewardReceived(episodeId, collectionItemType);
    protected internal override ICommand? CreateCommand(string hash) => new EpisodeCollectionCommand(episodeId, hash, collectionItemType);
    protected override void ClassSpecificExecute() => EpisodeReward = gameCollections.ApplyEpisodeReward(episodeId, collectionItemType);
    protected override void RegisterParams() => LogInfo(("episodeId", episodeId), ("type", collectionItemType), ("reward", EpisodeReward));
}
