using static System.FormattableString;

namespace Cloudlift.Game.Saves.Rows;

/// How many of an item the player holds.
public sealed class Item : ISQLDumper
{
    public int id { get; set; }
    public int amount { get; set; }

    public string ToDump() => Invariant($"{id}, {amount}");
    public override string ToString() => Invariant($"[Item: Id={id},  amount = {amount} ]");
}
