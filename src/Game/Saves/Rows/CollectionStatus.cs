using static System.FormattableString;

namespace Cloudlift.Game.Saves.Rows;

/// A collection of an episode whose reward was received.
[AutoKey]
public sealed class CollectionStatus : ISQLDumper
{
    public int id { get; set; }
    public int episodeId { get; set; }
    public string? collectionType { get; set; } // "Artifact" or "Scroll"
    public bool rewardReceived { get; set; }

    public string ToDump() => Invariant($"{id}, {episodeId}, {SqlText.Quote(collectionType)}, {(rewardReceived ? 1 : 0)}");
    public override string ToString() => Invariant($"[collection: episodeId={episodeId},  collectionType = {collectionType},  rewardReceived{rewardReceived}]");
}
