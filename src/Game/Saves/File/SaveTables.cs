/*
 * Lists the table maps that the save code goes through when it opens a database, and finds one by
 * name for a save text. EmptySave demands each listed table of the empty save, compares its
 * columns with those of the opened save, and adds it there when it is missing. FindSaved ignores
 * case and gives null for a null or unknown name.
 */
using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

/// Every table of the save database. How they are declared stands in Schema.sql.
static class SaveTables
{
    /// <summary>
    /// A new entry needs its table in the empty save as well: EmptySave.Open throws when it can't
    /// find a listed one there.
    /// </summary>
    public static readonly TableMap[] All =
    [
        TableMap<ActionsContainers>.Instance,
        TableMap<Bundles>.Instance,
        TableMap<ChestCollection>.Instance,
        TableMap<CollectionItem>.Instance,
        TableMap<CollectionNewItems>.Instance,
        TableMap<CollectionStatus>.Instance,
        TableMap<CollectionUnviewedItem>.Instance,
        TableMap<Command>.Instance,
        TableMap<CompletedTask>.Instance,
        TableMap<CutsceneOld>.Instance,
        TableMap<EntryPoint>.Instance,
        TableMap<EventTypes>.Instance,
        TableMap<Events>.Instance,
        TableMap<GameLevel>.Instance,
        TableMap<GameState>.Instance,
        TableMap<IntegerValues>.Instance,
        TableMap<Item>.Instance,
        TableMap<LockValues>.Instance,
        TableMap<MetaObject>.Instance,
        TableMap<NpcStates>.Instance,
        TableMap<Puzzle>.Instance,
        TableMap<PuzzlePart>.Instance,
        TableMap<Quest>.Instance,
        TableMap<QuestDecorItem>.Instance,
        TableMap<QuestItem>.Instance,
        TableMap<Refilable>.Instance,
        TableMap<SimpleItem>.Instance,
        TableMap<TimeBooster>.Instance,
        TableMap<Tutorial>.Instance,
        TableMap<Untold>.Instance,
    ];

    /// The table that may be part of a save text; none for the outbox and for strangers.
    public static TableMap? FindSaved(string? name) =>
        Array.Find(All, table => table.IsSaved && table.Name.Equals(name, StringComparison.OrdinalIgnoreCase));
}
