using static System.FormattableString;

namespace Cloudlift.Game.Saves.Rows;

/// A single number of the player, by its IntegerType.
public sealed class IntegerValues : ISQLDumper
{
    public int id { get; set; }
    public long value { get; set; }

    public string ToDump() => Invariant($"{id},   {value} ");
    public override string ToString() => Invariant($"[{(IntegerType)id},  Value = {value} ]");
}
