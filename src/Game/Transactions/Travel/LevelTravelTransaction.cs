using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// The player goes to another exploration level, by one of its entry points. A level of a later episode brings that episode.
public sealed class LevelTravelTransaction : BaseTransaction
{
    [Inject] readonly IGameLevel infoGameLevel = null!;
    [Inject] readonly IChapter infoChapter = null!;
    [Inject] readonly LibGameLevels libGameLevels = null!;

    int targetLevel;
    string? spawnPoint;

    public static LevelTravelTransaction Create(int targetLevel, string? spawnPoint) => new() { targetLevel = targetLevel, spawnPoint = spawnPoint };

    protected internal override bool IsValid() => infoGameLevel.IsLevelExist(targetLevel);
    protected internal override ICommand? CreateCommand(string hash) => new LevelTravelCommand(spawnPoint, targetLevel, hash);

    protected override void ClassSpecificExecute()
    {
        infoGameLevel.GoToLevel(targetLevel);
        if (libGameLevels[targetLevel]?.ChapterId is { } episode && infoChapter.CurrentChapter < episode)
            infoChapter.GoToChapter(episode, targetLevel);
        AddVisualAction(new LocationChangeActionData(targetLevel, spawnPoint, IsEpisode: false));
    }

    protected override void RegisterParams() => LogInfo(("targetLevel", targetLevel), ("spawnPoint", spawnPoint));
}
