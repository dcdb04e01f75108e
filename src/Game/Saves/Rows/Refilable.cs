using static System.FormattableString;

namespace Cloudlift.Game.Saves.Rows;

/// An amount that refills with time, such as hearts.
public sealed class Refilable : ISQLDumper
{
    public int id { get; set; }
    public int amount { get; set; }
    public int needSpend { get; set; }
    public long refillTs { get; set; } // time of the last refill

    public string ToDump() => Invariant($"{id}, {amount},  {needSpend}, {refillTs}");
    public override string ToString() => Invariant($"[Item: Id={id},  amount = {amount}, lastRefill = {refillTs} ]");
}
