using static System.FormattableString;

namespace Cloudlift.Game.Saves.Rows;

/// What a character of the map is up to.
public sealed class NpcStates : ISQLDumper
{
    public int id { get; set; }
    public string? stateId { get; set; }

    public string ToDump() => Invariant($"{id},{SqlText.Quote(stateId)}");
    public override string ToString() => Invariant($"[NpcState: Id={id}, StateId {stateId}]");
}
