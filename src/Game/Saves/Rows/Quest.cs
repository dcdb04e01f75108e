using static System.FormattableString;

namespace Cloudlift.Game.Saves.Rows;

/// How far a quest has come.
public sealed class Quest : ISQLDumper
{
    public int id { get; set; }
    public int status { get; set; }

    public string ToDump() => Invariant($"{id}, {status}");
    public override string ToString() => Invariant($"[Quest: Id={id},  Status = {status} ]");
}
