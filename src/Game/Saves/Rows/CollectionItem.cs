using static System.FormattableString;

namespace Cloudlift.Game.Saves.Rows;

/// An amount of a collection item; held, new and not yet viewed ones lie in three tables.
public abstract class CollectionItemBase : ISQLDumper
{
    public int id { get; set; }
    public int amount { get; set; }

    public string ToDump() => Invariant($"{id}, {amount}");
    public override string ToString() => Invariant($"[Item: Id={id},  amount = {amount} ]");
}

public sealed class CollectionItem : CollectionItemBase;
public sealed class CollectionNewItems : CollectionItemBase;
public sealed class CollectionUnviewedItem : CollectionItemBase;
