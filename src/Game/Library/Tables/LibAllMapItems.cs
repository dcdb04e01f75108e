namespace Cloudlift.Game.Library;

public enum MapItemType
{
    SimpleItem,
    QuestItem,
    QuestDecorItem,

    /// Scenery: it has no design records.
    DecorItem,
}

/// One table of map items for each type.
public sealed class LibAllMapItems(LibMapItems questItems)
{
    readonly LibMapItems[] tables = [new(), questItems, new()];

    /// None for scenery.
    public LibMapItems? this[MapItemType type] => (uint)type < (uint)tables.Length ? tables[(int)type] : null;
}
