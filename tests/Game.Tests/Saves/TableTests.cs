/*
 * Checks the rules that single tables have beyond plain reading and writing. Most tests put rows
 * in with RunQuery or through a model, change the model, call Storage.Save and look at the raw
 * rows, since a model may hide what is really stored. The rows show which ids were reused, which
 * were left alone and what was deleted. Some tests also count the errors in the log, because
 * several oddities are reported and then tolerated.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Tests;

/// Where a table has ways of its own.
public sealed class TableTests : IDisposable
{
    readonly LogCapture log = Log.Capture();
    readonly SaveFolder save = new();

    /// <summary>
    /// A property and not a field, because Restart replaces the storage of the folder and later
    /// steps have to use the new one.
    /// </summary>
    Storage Storage => save.Storage;

    public void Dispose()
    {
        save.Dispose();
        log.Dispose();
    }

    [Fact]
    public void Owners_of_single_numbers_leave_each_others_alone()
    {
        Storage.RunQuery("insert into IntegerValues values (0, 12), (5, 3)");
        var mission = new IntegerValuesStorage(Storage);
        var player = new IntegerValuesStorage(Storage);
        var chapter = new IntegerValuesStorage(Storage);
        // Each owner names the numbers that it looks after, and the last level has two owners
        // here.
        mission.Fill(IntegerType.missionId);
        player.Fill(IntegerType.lastLevel, IntegerType.lastCompleteQuest);
        chapter.Fill(IntegerType.lastLevel);

        // Clearing affects the owner's own number: 12 becomes 0, while the last level, which
        // mission doesn't own, isn't touched.
        mission.number.Clear();
        player.number[IntegerType.lastLevel] = 4;
        chapter.number[IntegerType.lastLevel] = 5; // of two owners the later one wins
        Storage.Save();
        Assert.Equal((0, 5), (Storage.GetStoredLong(IntegerType.missionId), Storage.GetStoredLong(IntegerType.lastLevel)));

        // The player's model still holds 4 for the last level. A change to one of its numbers
        // writes all of them, so the stored 5 goes back to 4.
        player.number[IntegerType.lastCompleteQuest] = 1; // writes its own idea of the last level again
        Storage.Save();
        Assert.Equal(4, Storage.GetStoredLong(IntegerType.lastLevel));
    }

    [Fact]
    public void Rows_of_one_name_count_once_and_none_is_lost()
    {
        Storage.RunQuery("insert into LockValues values (1, 'map', 1), (2, 'map', 0), (3, 'shop', 0)");
        var locks = new LockValuesStorage(Storage);
        locks.Fill();
        // Two rows are called map. The first one counts, so the lock is on, and the second is
        // reported once.
        Assert.Contains("map", Assert.Single(log.Errors));
        Assert.True(locks.locks["map"]);

        locks.locks["shop"] = true;
        Storage.Save();
        // Row 2 keeps its 0: a save must neither delete the spare row nor bring it into line.
        Assert.Equal([1, 0, 1], Storage.GetAllValues<LockValues>().Select(row => row.isLocked));
    }

    [Fact]
    public void Only_differences_are_written()
    {
        // A needSpend of 5 is read as true, and writing true back would store a 1. The 5 that is
        // still there at the end proves that row 4 wasn't written when just row 5 had changed.
        Storage.RunQuery("insert into Refilable values (4, 5, 5, 100), (5, 1, 0, 100)");
        var refilable = new RefilableStorage(Storage);
        refilable.Fill();
        Assert.True(refilable.refilable[4].needSpend);

        refilable.refilable[5] = refilable.refilable[5] with { Amount = 2 };
        Storage.Save();
        Assert.Equal([5, 0], Storage.GetAllValues<Refilable>().Select(row => row.needSpend));
    }

    [Fact]
    public void What_was_deleted_stays_so_when_the_writing_fails_halfway()
    {
        var lessons = new TutorialStorage(Storage);
        lessons.Fill();
        for (var id = 1; id <= 4; id++)
            lessons.items[id] = new() { Id = id, AssetName = "lesson" };
        Storage.Save();
        // The file can't grow any more, so the long name below doesn't fit, while the removal of
        // lesson 1 would.
        Storage.RunQuery("pragma max_page_count = 1");
        lessons.items.Remove(1);
        lessons.items[3] = lessons.items[3] with { AssetName = new string('x', 100_000) };
        Storage.Save();
        Assert.NotNull(Storage.Trouble);

        Storage.RunQuery("pragma max_page_count = 1000000");
        // The removal has to be tried again along with the long name. If the failed attempt had
        // marked it as done, lesson 1 would still be in the table.
        Storage.Save();
        Assert.Equal([2, 3, 4], Storage.GetAllValues<Tutorial>().Select(row => row.id));
    }

    [Fact]
    public void Quests_are_gone_at_once_when_they_are_dropped_within_a_transaction()
    {
        var quests = new QuestStorage(Storage);
        quests.Fill();
        quests.quests[1] = 2;
        Storage.Save();

        Storage.StartTransaction(TransactionSource.ActionContainer);
        quests.Clear();
        quests.quests[2] = 2;
        // Reads the tables again in the middle of the transaction: quest 1 must not come back, and
        // quest 2 must not be lost although neither change is durable yet.
        quests.Fill(); // as the next scene does, before the transaction ends
        Assert.Equal([2], quests.quests.Keys);
        // A kill at this point still leaves the old state, quest 1 alone.
        Assert.Equal(1, Assert.Single(save.AfterAKill().GetAllValues<Quest>()).id);

        Storage.CloseTransaction(TransactionSource.ActionContainer);
        Assert.Equal(2, Assert.Single(save.AfterAKill().GetAllValues<Quest>()).id);
    }

    [Fact]
    public void The_player_is_found_on_the_level_where_he_was()
    {
        var levels = new GameLevelStorage(Storage);
        levels.Fill();
        // With no levels stored the id is 0.
        Assert.Equal(0, levels.levelId);
        levels.levels[1] = levels.levels[2] = new() { zoom = 1 };
        levels.levelId = 1;
        Storage.Save();
        // Not saved here, so the restart has to write that level 2 is now the current one.
        levels.levelId = 2;
        Assert.Equal(2, Level(save.Restart()));

        // With no row marked as current, the level has to come from IntegerValues instead.
        Storage.RunQuery("update GameLevel set isCurrent = 0");
        Storage.RunQuery("insert into IntegerValues values (5, 1)");
        Assert.Equal(1, Level(Storage)); // the last one visited stands in

        static int Level(Storage storage)
        {
            var levels = new GameLevelStorage(storage);
            levels.Fill();
            return levels.levelId;
        }
    }

    [Fact]
    public void A_map_object_is_found_by_object_and_level()
    {
        var items = new QuestItemStorage(Storage);
        items.Fill();
        var id = new ObjectId(7, 2);
        items.items[id] = new(id, 30);
        // The same object on another level is a separate item with its own row.
        items.items[new(7, 3)] = new(new(7, 3), 30);
        Storage.Save();
        // A new object under the same key updates row 1 and adds no third row.
        items.items[id] = new(id, 30) { State = 1, IsDeleted = true };
        Storage.Save();
        Assert.Equal([(1, 1, 1), (2, 0, 0)], Storage.GetAllValues<QuestItem>().Select(row => (row.id, row.state, row.isDeleted)));

        items.items.Remove(id);
        Storage.Save();
        // Deleting logs the values that the row had, so the text has to show the state set last.
        Assert.Contains("[DB Delete] [QuestItem: id = 1, mapId=7,  levelId = 2 ] state = 1 isDeleted = 1", log.Lines.Select(line => line.Text));
        Assert.Equal(2, Assert.Single(Storage.GetAllValues<QuestItem>()).id);
    }

    [Fact]
    public void A_puzzle_keeps_its_parts_in_order_and_is_saved_over_itself()
    {
        // This part points to a puzzle that doesn't exist. It is reported once when filling and
        // left in the table to the end.
        Storage.RunQuery("insert into PuzzlePart values (10, 99, 0, 0, 0)"); // of no puzzle
        var puzzles = new PuzzleStorage(Storage);
        puzzles.Fill();
        Assert.Single(log.Errors);

        var id = new PuzzleId(2, 8);
        puzzles.puzzles[id] = Puzzle(steps: [1, 2, 3]);
        Storage.Save();
        // Saving writes the new ids back into the parts in memory. They follow the 10 that is
        // taken, and the parts point to row 1 of Puzzle.
        Assert.Equal([(11, 1), (12, 1), (13, 1)], puzzles.puzzles[id].Parts.Select(part => (part.DbId, part.PuzzleId)));

        // The new parts carry no ids, so they are matched by position: 11 to 13 are overwritten, 2
        // becoming 5, and a fourth row is added. The different count is logged as an error, but
        // the save goes on.
        puzzles.puzzles[id] = Puzzle(steps: [1, 5, 3, 4]) with { IsActive = false }; // from scratch, as the map does
        Storage.Save();
        Assert.Contains("PuzzleStorage, no equal row.Parts: 3 and local.Parts: 4", log.Errors);
        Assert.Equal([0, 1, 5, 3, 4], Storage.GetAllValues<PuzzlePart>().Select(part => part.partSteps));
        Assert.Equal(0, Assert.Single(Storage.GetAllValues<Puzzle>()).isActive);

        // The puzzle takes its own parts with it, and the stray row 10 stays.
        puzzles.puzzles.Remove(id);
        Storage.Save();
        Assert.Empty(Storage.GetAllValues<Puzzle>());
        Assert.Equal(10, Assert.Single(Storage.GetAllValues<PuzzlePart>()).id);

        static PuzzleData Puzzle(int[] steps) => new(new(2, 8), isActive: true) { Parts = [.. steps.Select(step => new PuzzlePartData { PartSteps = step })] };
    }

    [Fact]
    public void A_download_is_remembered_at_once()
    {
        var bundles = new BundlesStorage(Storage);
        bundles.Fill();
        // SetData writes by itself. There is no Save before the kill, so a download isn't
        // forgotten when the game ends suddenly.
        bundles.SetData(new() { episodeId = 3, key = "episode3", size = 100 });
        Assert.Equal("episode3", Assert.Single(save.AfterAKill().GetAllValues<Bundles>()).key);
    }

    [Fact]
    public void Asking_for_what_isnt_there()
    {
        var events = new EventsStorage(Storage);
        events.Fill();
        // Reading the progress of an unknown event gives 0 and logs an error, whereas setting it
        // throws and so can't create the event by accident.
        Assert.Equal(0, events.ReadProgress(7));
        Assert.Equal("[EventsStorage.ReadProgress] couldn't find progress for event with id 7", Assert.Single(log.Errors));
        Assert.Throws<KeyNotFoundException>(() => events.SetProgress(7, 1));
    }
}
