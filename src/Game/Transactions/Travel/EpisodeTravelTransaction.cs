using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// The player goes to another episode, and may first buy what is missing in the collections of the one left behind.
public sealed class EpisodeTravelTransaction : BaseTransaction
{
    [Inject] readonly LibGameLevels libLevels = null!;
    [Inject] readonly LibChapter libEpisode = null!;
    [Inject] readonly IChapter infoChapter = null!;
    [Inject] readonly IGameLevel infoGameLevel = null!;
    [Inject] readonly IPayableMutable payable = null!;
    [Inject] readonly IGameCollections gameCollections = null!;

    int targetEpisode;
    string? spawnPoint;
    int? episodeToFill;

    public static EpisodeTravelTransaction Create(int targetEpisode, string? spawnPoint) => new() { targetEpisode = targetEpisode, spawnPoint = spawnPoint };

    /// Buys the rest of this episode's collections too.
    public void DoFillCollection(int currentEpisodeId) => episodeToFill = currentEpisodeId;

    protected internal override bool IsValid()
    {
        if (!infoChapter.IsChapterAvailable(targetEpisode))
            return false;
        if (TargetLevel != 0)
            return episodeToFill == null || episodeToFill >= 1 && payable.CheckCost(FillCost);
        Log.Error($"No main level for episode {targetEpisode}");
        return false;
    }

    int TargetLevel => libLevels.GetMainLevelForChapter(targetEpisode);

    Reward FillCost => gameCollections.GetRestCost(libEpisode, episodeToFill!.Value, CollectionItemType.Artifact)
        + gameCollections.GetRestCost(libEpisode, episodeToFill.Value, CollectionItemType.Scroll);

    protected internal override ICommand? CreateCommand(string hash) => new EpisodeTravelCommand(episodeToFill != null, spawnPoint, targetEpisode, hash);

    protected override void ClassSpecificExecute()
    {
        if (episodeToFill is { } left)
        {
            payable.ApplyCost(FillCost);
            gameCollections.CompleteCollection(left, CollectionItemType.Artifact);
            gameCollections.CompleteCollection(left, CollectionItemType.Scroll);
        }
        var level = TargetLevel;
        infoChapter.GoToChapter(targetEpisode, level); // first, so that the level left behind keeps its objects
        infoGameLevel.GoToLevel(level);
        AddVisualAction(new LocationChangeActionData(level, spawnPoint, IsEpisode: true));
    }

    protected override void RegisterParams() => LogInfo(("targetChapter", targetEpisode), ("spawnPoint", spawnPoint), ("fillCollection", episodeToFill));
}
