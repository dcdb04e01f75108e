using static System.FormattableString;

namespace Cloudlift.Game.Saves.Rows;

/// A booster that works until a point in time.
public sealed class TimeBooster : ISQLDumper
{
    public int id { get; set; }
    public long endTimeTs { get; set; }

    public string ToDump() => Invariant($"{id}, {endTimeTs}");
    public override string ToString() => Invariant($"[TimeBooster: Id={id},  endTs = {endTimeTs} ]");
}
