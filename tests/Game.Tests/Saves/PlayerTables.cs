/*
 * Sets up the model's table objects over one Storage, so that tests can compare what is in them
 * before and after a save. The constructor makes them and fills them from the storage. Play then
 * changes them through the same members the game uses, with values that are easily lost or mixed
 * up. It doesn't save; that is left to the caller.
 */
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Tests;

/// Every storage of the player model, as the model holds them.
sealed class PlayerTables
{
    public readonly InventoryStorage Inventory;
    public readonly IntegerValuesStorage Numbers;
    public readonly LockValuesStorage Locks;
    public readonly RefilableStorage Refilable;
    public readonly TimeBoosterStorage TimeBoosters;
    public readonly QuestStorage Quests;
    public readonly CompletedTaskStorage CompletedTasks;
    public readonly GameLevelStorage Levels;
    public readonly GameStateStorage GameState;
    public readonly QuestItemStorage QuestItems;
    public readonly QuestDecorItemStorage QuestDecor;
    public readonly SimpleItemStorage SimpleItems;
    public readonly EntryPointStorage EntryPoints;
    public readonly MetaObjectStorage MetaObjects;
    public readonly PuzzleStorage Puzzles;
    public readonly CollectionStatusStorage CollectionStatus;
    public readonly CollectionItemsStorage CollectionItems;
    public readonly CollectionNewItemsStorage NewCollectionItems;
    public readonly CollectionUnviewedItemsStorage UnviewedCollectionItems;
    public readonly ChestStorage Chests;
    public readonly EventsStorage Events;
    public readonly EventTypesStorage EventTypes;
    public readonly BundlesStorage Bundles;
    public readonly TutorialStorage Tutorials;
    public readonly CutsceneOldStorage Cutscenes;
    public readonly NpcStatesStorage Npcs;
    public readonly ActionsContainerStorage ActionContainers;

    public PlayerTables(Storage storage)
    {
        // Each assignment sets the field and puts the same object into the array. A new table has
        // to be added here as well as above, or its field stays null and it is never filled.
        BaseModelStorage[] all =
        [
            Inventory = new(storage), Numbers = new(storage), Locks = new(storage), Refilable = new(storage),
            TimeBoosters = new(storage), Quests = new(storage), CompletedTasks = new(storage), Levels = new(storage),
            GameState = new(storage), QuestItems = new(storage), QuestDecor = new(storage), SimpleItems = new(storage),
            EntryPoints = new(storage), MetaObjects = new(storage), Puzzles = new(storage), CollectionStatus = new(storage),
            CollectionItems = new(storage), NewCollectionItems = new(storage), UnviewedCollectionItems = new(storage),
            Chests = new(storage), Events = new(storage), EventTypes = new(storage), Bundles = new(storage),
            Tutorials = new(storage), Cutscenes = new(storage), Npcs = new(storage), ActionContainers = new(storage),
        ];
        // Loads what the storage already holds, so a second instance on a reopened save shows what
        // was kept.
        foreach (var table in all)
            table.Fill();
    }

    /// Leaves something in every table.
    public void Play()
    {
        Inventory.items[3] = 250;
        // Larger than an int can hold (2,147,483,647), so a column or a cast of 32 bits would
        // show.
        Numbers.number[IntegerType.seed] = 9_000_000_000;
        Locks.locks["artifactCollection"] = true;
        Refilable.refilable[4] = new() { Amount = 5, lastRefillTs = 1_766_430_000, needSpend = true };
        TimeBoosters.scenes[7] = 1_766_430_000;
        Quests.quests[11] = 2;
        CompletedTasks.tasks.Add(12);
        // Fractions and a negative number, which would suffer from rounding or from a comma as the
        // decimal sign.
        Levels.levels[2] = new() { position = new(0.1f, -2.5f, 0), zoom = 1.75f };
        // The current level is held beside the dictionary of levels and has to be kept on its own.
        Levels.levelId = 2;
        GameState.SetIsInMatch3(true);
        // The key is given twice, to the dictionary and to the item, and the two must agree. This
        // item and the two below have different keys and numbers, so a row that lands in the wrong
        // table is noticed.
        QuestItems.items[new(1, 2)] = new(new(1, 2), 30) { State = 4 };
        QuestDecor.items[new(2, 2)] = new(new(2, 2), 31) { IsDeleted = true };
        SimpleItems.items[new(3, 2)] = new(new(3, 2), 32);
        EntryPoints.items[new(2, "gate")] = new(new(2, "gate")) { State = EntryStatus.Unlocked };
        // The key 5 and the 6 inside differ on purpose; if they were swapped or one written for
        // both, it would show.
        MetaObjects.metaItems[5] = new(6) { State = 1 };
        // The two parts have different fields set, so their order and their defaults are tested
        // too.
        Puzzles.puzzles[new(2, 8)] = new(new(2, 8), isActive: true) { Parts = [new() { PartSteps = 3, PartState = PuzzleState.Active }, new() { IconState = 1 }] };
        CollectionStatus.Data.Add(new() { episodeId = 3, collectionType = "Scroll", rewardReceived = true });
        CollectionItems.Data[20] = 2;
        NewCollectionItems.Data[20] = 1;
        UnviewedCollectionItems.Data[21] = 1;
        Chests.Data[3] = 1;
        Events.SetEvent(7, 0);
        // Progress is set for an event that is already there, so the first entry is changed and
        // not only made.
        Events.SetProgress(7, 3);
        EventTypes.WriteType(1);
        // The same type a second time, to cover writing what is already there.
        EventTypes.WriteType(1);
        // The quote, semicolon and line break come back unchanged only if the key is passed as a
        // value and not as part of the statement.
        Bundles.SetData(new() { episodeId = 3, key = "it's; a\r\nkey", size = 1000, downloadedSize = 10, hash = "9f86" });
        Tutorials.items[9] = new() { Id = 9, State = TutorialState.Finished, AssetName = "FirstSwap" };
        Cutscenes.scenes[2] = CutsceneStatusOld.Started;
        // Overwrites the entry just made, so Completed is what has to be kept.
        Cutscenes.scenes[2] = CutsceneStatusOld.Completed;
        Npcs[3] = "fishing";
        ActionContainers.data[6] = ActionsContainerStatus.Started;
    }
}
