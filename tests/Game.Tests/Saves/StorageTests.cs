/*
 * Checks at which moment changes to the models and commands for the server reach the disk. Changes
 * collect in memory until Save, the close of the last transaction tag or a restart writes them.
 * Stored and StoredWithCommands look at a copy of the files as a kill would leave them, so they
 * see what is durable and not what is merely pending. Further tests cover a full disk, replacing
 * the tables or the model under a running game, and the outbox with its limits.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Tests;

/// When changes become durable, and what happens when they can't.
public sealed class StorageTests : IDisposable
{
    const int Coins = 3;

    readonly LogCapture log = Log.Capture();
    readonly SaveFolder save = new();
    readonly InventoryStorage inventory;
    readonly ServerCommandsStorage outbox;

    /// <summary>
    /// Both models are attached to the same storage, so one transaction can cover an item and a
    /// command together.
    /// </summary>
    public StorageTests()
    {
        inventory = Inventory(save.Storage);
        outbox = new ServerCommandsStorage(save.Storage);
    }

    public void Dispose()
    {
        save.Dispose();
        log.Dispose();
    }

    [Fact]
    public void A_value_set_in_one_run_is_there_in_the_next()
    {
        inventory.items[Coins] = 250;
        // No Save is called here: Restart writes what is pending before it opens the storage
        // again.
        Assert.Equal(250, Inventory(save.Restart()).items[Coins]);
    }

    [Fact]
    public void The_frame_step_writes_what_changed_outside_transactions()
    {
        inventory.items[Coins] = 1;
        // The change is still in memory, and a missing row counts as 0.
        Assert.Equal(0, Stored());
        save.Storage.Save();
        Assert.Equal(1, Stored());

        // Counted after Stored, whose opening of a copy may log lines too. The two saves below
        // give one commit line between them and none for a row.
        var lines = log.Lines.Count;
        save.Storage.Save();
        inventory.items[Coins] = 5;
        inventory.items[Coins] = 1;
        save.Storage.Save();
        Assert.Equal(["[DB] Commit"], log.Lines.Skip(lines).Select(line => line.Text)); // set back: nothing to write
    }

    [Fact]
    public void A_transaction_and_its_command_become_durable_when_the_last_tag_closes()
    {
        inventory.items[Coins] = 1; // before the transaction, so it doesn't wait for it
        save.Storage.StartTransaction(TransactionSource.ActionContainer);
        // Starting the transaction wrote the 1 at once, so a kill inside it can't lose what came
        // before.
        Assert.Equal((1, 0), StoredWithCommands());

        outbox.Add("{\"command\":1}"); // even before the first change
        save.Storage.StartTransaction(TransactionSource.Transaction);
        save.Storage.StartTransaction(TransactionSource.Transaction);
        inventory.items[Coins] = 2;
        outbox.Add("{\"command\":2}");
        // Tags are counted: Transaction was opened twice and is closed twice, but ActionContainer
        // still holds everything back, even from the Save below.
        save.Storage.CloseTransaction(TransactionSource.Transaction);
        save.Storage.CloseTransaction(TransactionSource.Transaction);
        save.Storage.Save();
        Assert.Equal((1, 0), StoredWithCommands());
        // Waiting commands are counted but not handed out, or the server could hear of a change
        // that a kill then undoes.
        Assert.Empty(outbox.GetCommands(50).Commands);
        Assert.Equal(2, save.Storage.GetNumCommands());

        save.Storage.CloseTransaction(TransactionSource.ActionContainer);
        Assert.Equal((2, 2), StoredWithCommands());
        Assert.Equal(["{\"command\":1}", "{\"command\":2}"], outbox.GetCommands(50).Commands);
    }

    [Fact]
    public void A_transaction_without_changes_leaves_four_lines_in_the_log()
    {
        var lines = log.Lines.Count;
        save.Storage.StartTransaction(TransactionSource.Transaction);
        save.Storage.CloseTransaction(TransactionSource.Transaction);
        // The exact text matters, down to the two spaces before Finish.
        Assert.Equal(["[DB] Transaction Start", "[DB] Transaction Close", "[DB] Commit", "[DB]  Finish"],
            log.Lines.Skip(lines).Select(line => line.Text));
    }

    [Fact]
    public void What_doesnt_fit_on_the_disk_is_kept_and_written_later_as_a_whole()
    {
        var quests = new QuestStorage(save.Storage);
        quests.Fill();
        // SQLite doesn't set this limit below the current size, so the file keeps its pages but
        // can't grow. The coins alone might fit into them, but 2000 quests need new ones.
        save.Storage.RunQuery("pragma max_page_count = 1"); // as small as the file is now

        save.Storage.StartTransaction(TransactionSource.Transaction);
        inventory.items[Coins] = 7;
        for (var quest = 0; quest < 2000; quest++)
            quests.quests[quest] = 2;
        outbox.Add("{\"command\":1}");
        save.Storage.CloseTransaction(TransactionSource.Transaction);
        save.Storage.Save();

        Assert.Contains("make some room", Assert.Single(log.Errors)); // once, not in each frame
        Assert.Contains("make some room", save.Storage.Trouble);
        // Nothing of the transaction may get through alone, neither the coins nor the command.
        Assert.Equal((0, 0), StoredWithCommands());
        Assert.Empty(outbox.GetCommands(50).Commands);

        save.Storage.RunQuery("pragma max_page_count = 1000000");
        // With room again, an ordinary Save tries the whole transaction once more, and Trouble
        // goes back to null.
        save.Storage.Save();
        Assert.Null(save.Storage.Trouble);
        Assert.Equal((7, 1), StoredWithCommands());
        Assert.Equal(2000, save.AfterAKill().GetAllValues<Quest>().Count);
    }

    [Fact]
    public void Another_save_replaces_tables_beneath_the_model_which_then_writes_nothing_more()
    {
        inventory.items[Coins] = 1;
        outbox.Add("{\"command\":1}");
        save.Storage.StartTransaction(TransactionSource.ActionContainer); // a scene that was cut off
        inventory.items[Coins] = 2;

        // The action runs against the tables while the old model still holds a pending 2 in an
        // open transaction.
        save.Storage.Restore(() =>
        {
            save.Storage.RunQuery("delete from item");
            save.Storage.RunQuery("delete from command");
            save.Storage.RunQuery("insert into item (id, amount) values (?, ?)", Coins, 500);
        });
        // The old model can still be changed, but it is cut off from the tables: neither the 3 nor
        // the second command arrives.
        inventory.items[Coins] = 3;
        outbox.Add("{\"command\":2}");
        save.Storage.Save();

        Assert.Equal((500, 0), StoredWithCommands());
        // The tag that the scene never closed is gone too, otherwise later saves would wait for it
        // forever.
        Assert.False(save.Storage.IsTransaction);

        // A model filled after the restore starts from 500 and writes again.
        var rebuilt = Inventory(save.Storage);
        rebuilt.items[Coins]++;
        save.Storage.Save();
        Assert.Equal(501, Stored());
    }

    [Fact]
    public void A_failed_restore_changes_nothing()
    {
        inventory.items[Coins] = 1;
        Assert.Throws<StorageException>(() => save.Storage.Restore(() =>
        {
            save.Storage.RunQuery("delete from item");
            // There is no such table, so this fails after the delete has already run, and the
            // delete has to be rolled back.
            save.Storage.RunQuery("insert into nowhere values (?)", 1);
        }));
        // The test never called Save, so the pending 1 reaches the disk although the restore
        // fails.
        Assert.Equal(1, Stored());

        inventory.items[Coins] = 2; // the model is still the one that writes
        save.Storage.Save();
        Assert.Equal(2, Stored());
    }

    [Fact]
    public void A_model_built_anew_finds_everything_and_is_the_only_one_that_writes()
    {
        save.Storage.StartTransaction(TransactionSource.ActionContainer); // of a scene that was cut off
        inventory.items[Coins] = 2;
        // Writes the pending 2, ends the open transaction and detaches the old model. The new one
        // therefore finds 2, and the 100 set on the old one below is ignored.
        save.Storage.ReleaseModel();

        var rebuilt = Inventory(save.Storage);
        Assert.Equal(2, rebuilt.items[Coins]);
        rebuilt.items[Coins] = 3;
        inventory.items[Coins] = 100;
        save.Storage.Save();
        Assert.Equal(3, Stored());
    }

    [Fact]
    public void The_outbox_hands_out_the_oldest_commands_until_they_are_deleted()
    {
        outbox.Add("1234"); // too short to be one
        save.Storage.StartTransaction(TransactionSource.Transaction);
        for (var i = 1; i <= 120; i++)
            outbox.Add($"command {i}");
        save.Storage.CloseTransaction(TransactionSource.Transaction);

        // The last id marks how far this batch goes, so that Delete leaves alone what is added
        // after it was handed out.
        var (commands, last) = outbox.GetCommands(50);
        Assert.Equal(("command 1", "command 50", 50), (commands[0], commands[^1], commands.Count));
        outbox.Add("meanwhile");
        outbox.Delete(last);
        // 120 commands and "meanwhile" make 121, less the 50 that were handed out.
        Assert.Equal(71, save.Storage.GetNumCommands());

        outbox.Delete(int.MaxValue);
        outbox.Add("later"); // never an id that the server may still answer to
        // 120 commands, "meanwhile" and "later" make 122. The text that was too short used up no
        // id, and emptying the table doesn't start the count again.
        Assert.Equal(122, outbox.GetCommands(50).LastId);
    }

    [Fact]
    public void Without_a_server_the_statistics_dont_fill_the_save_and_what_the_player_did_stays()
    {
        const int Played = 4000, Commands = Played / 10;
        save.Storage.StartTransaction(TransactionSource.Transaction);
        // Every tenth command is something the player did, numbered from 1 to 400 in cnt. It has a
        // log event nested in its args, so looking for that name anywhere in the text would
        // wrongly drop it.
        for (var i = 1; i <= Played; i++)
            outbox.Add(i % 10 == 0 ? $$"""{"name":"UseItem","args":{"event":{"name":"log"} },"cnt":{{i / 10}} }""" : $$"""{"name":"log","ts":{{i}} }""");
        save.Storage.CloseTransaction(TransactionSource.Transaction);

        var waiting = outbox.GetCommands(Played).Commands;
        // All 400 have to be there in order. The number is what follows "cnt":, with the closing
        // brace and the space trimmed off.
        Assert.Equal(Enumerable.Range(1, Commands), waiting.Where(command => command.Contains("cnt")).Select(command => int.Parse(command.Split("\"cnt\":")[1].TrimEnd('}', ' '))));
        var events = waiting.Where(command => !command.Contains("cnt")).ToList();
        // Of 3600 log commands only some stay. The last one is from step 3999, as 4000 is a
        // player's action, so it's the older ones that give way.
        Assert.InRange(events.Count, 1000, 2250);
        Assert.Equal("""{"name":"log","ts":3999 }""", events[^1]);
        outbox.Delete(int.MaxValue);
        Assert.Equal(0, save.Storage.GetNumCommands());
    }

    int Stored() => StoredWithCommands().Coins;

    (int Coins, int Commands) StoredWithCommands()
    {
        // Opens a new copy with each call and leaves the live storage alone. The copies are
        // deleted together with the save.
        var storage = save.AfterAKill();
        Inventory(storage).items.TryGetValue(Coins, out var coins);
        return (coins, storage.GetNumCommands());
    }

    /// <summary>
    /// Without Fill the model would not know the stored rows.
    /// </summary>
    static InventoryStorage Inventory(Storage storage)
    {
        var inventory = new InventoryStorage(storage);
        inventory.Fill();
        return inventory;
    }
}
