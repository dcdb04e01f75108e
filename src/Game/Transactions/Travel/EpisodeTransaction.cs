using Cloudlift.Engine.Injection;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// Offers a journey to another episode.
public sealed class EpisodeTransaction : BaseTransaction
{
    [Inject] readonly IChapter episode = null!;

    int targetEpisode;
    string? spawnPoint;

    internal static EpisodeTransaction Create(IReadOnlyDictionary<string, object?> parameters) => new()
    {
        targetEpisode = parameters.GetOrDefault("episode", 0),
        spawnPoint = parameters.GetOrDefault<string?>("target", null),
    };

    protected internal override bool IsValid() => targetEpisode > 0;

    protected override void ClassSpecificExecute() =>
        AddVisualAction(new NoCompleteCollectionActionData(episode.CurrentChapter, EpisodeTravelTransaction.Create(targetEpisode, spawnPoint)));

    protected override void RegisterParams() => LogInfo(("targetChapter", targetEpisode), ("spawnPoint", spawnPoint));
}
