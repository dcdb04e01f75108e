using static System.FormattableString;

namespace Cloudlift.Game.Saves.Rows;

/// Whether the game was left inside a match-3 level; row 0 only.
public sealed class GameState : ISQLDumper
{
    public int id { get; set; }
    public int isInMatch3 { get; set; }

    public string ToDump() => Invariant($"{id},{isInMatch3}");
    public override string ToString() => Invariant($"[Event: Id={id}, IsInMatch3 {isInMatch3}]");
}
