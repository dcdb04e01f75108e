using static System.FormattableString;

namespace Cloudlift.Game.Saves.Rows;

/// How many chests were opened in an episode.
public sealed class ChestCollection : ISQLDumper
{
    public int episodeId { get; set; }
    public int amount { get; set; }

    public string ToDump() => Invariant($"{episodeId}, {amount}");
    public override string ToString() => Invariant($"[Chest: episodeId={episodeId},  amount = {amount} ]");
}
