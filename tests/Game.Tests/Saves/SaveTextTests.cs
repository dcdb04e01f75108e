/*
 * Checks that a save can be turned into SQL insert statements and read back from them without
 * loss. One test fills the tables, compares the dump with Played, then takes that text through a
 * restart and into an empty save. The other two give ExecuteDump texts that it has to take and
 * texts that it has to refuse as a whole. Each test case runs on an instance of its own, and so
 * with its own temporary folder and log.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Tests;

/// Whole saves as text.
public sealed class SaveTextTests : IDisposable
{
    /// <summary>
    /// The dump is compared with this character by character, so the uneven spaces, the order of
    /// the tables and the empty last line, which gives the final line break, all count. The key in
    /// Bundles holds a doubled quote, a semicolon and a line break: a reader that simply splits at
    /// semicolons or lines would cut it apart.
    /// </summary>
    const string Played = """
        insert into Item ( id, amount ) values(3, 250);
        insert into IntegerValues ( id, value ) values(3,   9000000000 );
        insert into LockValues ( id, name, isLocked ) values(1, 'artifactCollection', 1);
        insert into Refilable ( id, amount, needSpend, refillTs ) values(4, 5,  1, 1766430000);
        insert into TimeBooster ( id, endTimeTs ) values(7, 1766430000);
        insert into Quest ( id, status ) values(11, 2);
        insert into CompletedTask ( id ) values(12);
        insert into GameLevel ( id, x, y, z, isCurrent, zoom, npcId ) values(2, '0.1','-2.5', '0', 1, '1.75', '' );
        insert into GameState ( id, isInMatch3 ) values(0,1);
        insert into QuestItem ( id, mapobjId, levelId, libId, state, isDeleted ) values(1, 1,  2 , 30,  4, 0);
        insert into QuestDecorItem ( id, mapobjId, levelId, libId, state, isDeleted ) values(1, 2,  2 , 31,  0, 1);
        insert into SimpleItem ( id, mapobjId, levelId, libId, state, isDeleted ) values(1, 3,  2 , 32,  0, 0);
        insert into EntryPoint ( id, uid, levelId, state ) values(1, 'gate', 2, 2 );
        insert into MetaObject ( id, libId, state ) values(5, 6, 1);
        insert into Puzzle ( id, mapObjId, levelId, isActive ) values(1, '8', 2, 1);
        insert into CollectionStatus ( id, episodeId, collectionType, rewardReceived ) values(1, 3, 'Scroll', 1);
        insert into CollectionItem ( id, amount ) values(20, 2);
        insert into CollectionNewItems ( id, amount ) values(20, 1);
        insert into CollectionUnviewedItem ( id, amount ) values(21, 1);
        insert into ChestCollection ( episodeId, amount ) values(3, 1);
        insert into Events ( id, progress ) values(7,3);
        insert into EventTypes ( id ) values(1);
        insert into Bundles ( episodeId, key, path, size, downloadedSize, hash ) values(3, 'it''s; a
        key', null, 1000, 10, '9f86');
        insert into Tutorial ( id, state, assetName ) values(9, 2, 'FirstSwap');
        insert into CutsceneOld ( id, status ) values(2, 2 );
        insert into NpcStates ( id, stateId ) values(3,'fishing');
        insert into ActionsContainers ( id, status ) values(6, 1 );
        insert into PuzzlePart ( id, puzzleId, iconState, partState, partSteps ) values(1, 1, 0, 2, 3);
        insert into PuzzlePart ( id, puzzleId, iconState, partState, partSteps ) values(2, 1, 1, 0, 0);

        """;

    /// <summary>
    /// Fields are initialised from top to bottom, so the capture is running before the storage
    /// opens and gets what that logs.
    /// </summary>
    readonly LogCapture log = Log.Capture();
    readonly SaveFolder save = new();

    public void Dispose()
    {
        save.Dispose();
        log.Dispose();
    }

    [Fact]
    public void Every_table_survives_a_restart_and_a_restore_into_a_fresh_save()
    {
        new PlayerTables(save.Storage).Play();
        // Commands are stored in the same save but left out of its dump, so the text still has to
        // equal Played.
        new ServerCommandsStorage(save.Storage).Add("never part of a text");
        var text = save.Storage.GetDataAsDump();
        // The dump ends its lines with \r\n on each platform. The replacement also reaches the
        // break inside the bundle's key.
        Assert.Equal(Played.ReplaceLineEndings("\r\n"), text);

        var restarted = save.Restart();
        // Building the tables anew over loaded rows must not alter a value, or the next dump would
        // differ.
        _ = new PlayerTables(restarted);
        Assert.Equal(text, restarted.GetDataAsDump());

        using var fresh = new SaveFolder();
        fresh.Storage.ExecuteDump(text);
        _ = new PlayerTables(fresh.Storage);
        Assert.Equal(text, fresh.Storage.GetDataAsDump());
        Assert.Empty(log.Errors);
    }

    [Theory]
    [InlineData("")]
    [InlineData("\r\n ;\r\n")]
    [InlineData("INSERT INTO \"item\" (AMOUNT,id) VALUES (-5 , '3') ;", -5)]
    [InlineData("insert into Item (id, amount) values(3, 1); insert into Item (id, amount) values(4, 1e2);", 1, 100)]
    public void Texts_that_can_be_used(string text, params int[] amounts)
    {
        // Without statements nothing is inserted, which is no error. Names match in either case,
        // quoted or not, columns come in either order, and 1e2 is stored as 100.
        save.Storage.ExecuteDump(text);
        Assert.Equal(amounts, save.Storage.GetAllValues<Item>().Select(item => item.amount));
    }

    [Theory]
    [InlineData("drop table Item;")]
    [InlineData("delete from Item;")]
    [InlineData("insert into Command (id, command) values (1, 'buy everything');")]
    [InlineData("insert into sqlite_sequence (name, seq) values ('Command', 0);")]
    [InlineData("insert into Item (id, price) values (1, 2);")]
    [InlineData("insert into Item (id, amount) values (1);")]
    [InlineData("insert into Item (id, amount) values (1, (select 5));")]
    [InlineData("insert into Item (id, amount) values (1, 2)")]
    [InlineData("insert into Item (id, amount) values (1, 2), (2, 2);")]
    [InlineData("insert into Quest (id, status) values (1, 'a'');")]
    [InlineData("insert into Item (id, amount) values (3, 1);")] // that id is taken
    public void A_text_that_cant_be_used_changes_nothing(string bad)
    {
        // Row 3 is there for the last case to collide with, and to show that older rows survive.
        var inventory = new InventoryStorage(save.Storage);
        inventory.Fill();
        inventory.items[3] = 250;
        save.Storage.Save();

        // The good row 8 comes first, so the bad statement behind it has to take that row back
        // too.
        Assert.Throws<StorageException>(() => save.Storage.ExecuteDump($"insert into Item (id, amount) values (8, 1);\r\n{bad}"));

        Assert.Equal(250, Assert.Single(save.Storage.GetAllValues<Item>()).amount);
        // The model must still be able to write after the refusal: 250 becomes 251 and gets to the
        // disk through the restart alone.
        inventory.items[3]++;
        Assert.Equal(251, Assert.Single(save.Restart().GetAllValues<Item>()).amount);
    }
}
