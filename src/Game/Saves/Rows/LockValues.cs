using static System.FormattableString;

namespace Cloudlift.Game.Saves.Rows;

/// A named part of the game that is locked or open.
[AutoKey]
public sealed class LockValues : ISQLDumper
{
    public int id { get; set; }
    public string? name { get; set; }
    public int isLocked { get; set; }

    public string ToDump() => Invariant($"{id}, {SqlText.Quote(name)}, {isLocked}");
    public override string ToString() => Invariant($"[Lock info] id = {id}, Name={name},  isLocked = {isLocked > 0}");
}
