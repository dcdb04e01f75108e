using static System.FormattableString;

namespace Cloudlift.Game.Saves.Rows;

/// A way into an exploration level.
[AutoKey]
public sealed class EntryPoint : ISQLDumper
{
    public int id { get; set; }
    public string? uid { get; set; } // within its level
    public int levelId { get; set; }
    public int state { get; set; } // an EntryStatus

    public string ToDump() => Invariant($"{id}, {SqlText.Quote(uid)}, {levelId}, {state} ");
    public override string ToString() => Invariant($"[EntryPoint: mapId={uid},  levelId = {levelId} ] state = {(EntryStatus)state}");
}
