/*
 * Opens saves in every bad condition a start may meet: damaged, deleted, half removed, in use, or
 * without the empty save that new ones are made from. Most tests fill a table, call Save and
 * Finish so that the file is closed, change the files by hand and call Open again. They then check
 * what the model reads, what Storage.News says, and whether a damaged file was set aside.
 * SaveFolder provides the save's folder, and its Restart and AfterAKill give a storage as a later
 * start would find it.
 */
using System.Collections.Concurrent;
using System.Text;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Tests;

/// Starting with a save that is missing, damaged or not to be had.
public sealed class SaveFileTests : IDisposable
{
    readonly LogCapture log = Log.Capture();
    readonly SaveFolder save = new();

    public void Dispose()
    {
        // The save is closed while the log is still captured.
        save.Dispose();
        log.Dispose();
    }

    [Theory]
    [InlineData("no database at all", false)]
    [InlineData("cut off", false)]
    [InlineData("cut off", true)]
    [InlineData("a broken page", false)]
    [InlineData("a broken page", true)]
    public void A_damaged_save_is_set_aside_and_its_copy_opened(string damage, bool isCopyDamaged)
    {
        var quests = new QuestStorage(save.Storage);
        quests.Fill();
        // 2999 quests make the file large enough for the cut and the broken page to hit real
        // content.
        for (var quest = 1; quest < 3000; quest++)
            quests.quests[quest] = 2;
        save.Storage.Save();
        save.Storage.Finish();
        var bytes = File.ReadAllBytes(save.Path);
        if (damage == "no database at all")
            bytes = "This was once a save."u8.ToArray();
        else if (damage == "cut off")
            bytes = bytes[..(bytes.Length / 2)];
        else
            bytes.AsSpan(bytes.Length - 4096, 2048).Fill(0x5a);
        File.WriteAllBytes(save.Path, bytes);
        // The copy should be gzip, and these raw bytes aren't, so it can't be unpacked either.
        if (isCopyDamaged)
            save.Data.Write("saves/DataStorage.copy.gz", bytes);

        // The second start must find a sound save: still one file set aside, not another, and the
        // same number of quests. The news of the first start also stays until the end.
        for (var start = 0; start < 2; start++)
        {
            save.Storage.Open();
            quests.Fill();
            Assert.Equal(isCopyDamaged ? 0 : 2999, quests.quests.Count);
            var aside = Assert.Single(Directory.GetFiles(Path.GetDirectoryName(save.Path)!, "*damaged*"));
            Assert.Equal(bytes, File.ReadAllBytes(aside));
            Assert.Contains(log.Errors, error => error.Contains(aside));
            save.Storage.Finish();
        }
        Assert.Equal(isCopyDamaged ? SaveNews.BegunAnew : SaveNews.CopyOpened, save.Storage.News);
    }

    /// No other check can tell what became of a number.
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Gold_that_the_disk_forgot_comes_back_from_the_copy(bool isGone)
    {
        var items = new InventoryStorage(save.Storage);
        items.Fill();
        // 0x123456 is 1,193,046. SQLite stores it in three bytes, highest first, so the search
        // below finds it as 12 34 56; with the first byte zeroed it reads 0x3456, or 13,398. That
        // is a valid amount in a valid database.
        items.items[3] = 0x123456;
        save.Storage.Save();
        save.Storage.Finish();
        var (bytes, time) = (File.ReadAllBytes(save.Path), File.GetLastWriteTimeUtc(save.Path));
        bytes[bytes.AsSpan().IndexOf([(byte)0x12, (byte)0x34, (byte)0x56])] = 0;
        File.WriteAllBytes(save.Path, bytes);
        // With the old time and an unchanged length, the file itself gives no sign that it was
        // altered.
        File.SetLastWriteTimeUtc(save.Path, time);
        if (isGone)
            File.Delete(save.Path);

        save.Storage.Open();
        items.Fill();
        Assert.Equal((0x123456, SaveNews.CopyOpened), (items.items[3], save.Storage.News));
    }

    /// Windows lets nobody delete what is open.
    [Fact]
    public void A_folder_that_is_deleted_while_the_game_is_played_comes_back_with_everything()
    {
        if (OperatingSystem.IsWindows())
            return;
        var quests = new QuestStorage(save.Storage);
        quests.Fill();
        foreach (var quest in new[] { 1, 2, 3 })
        {
            quests.quests[quest] = 2;
            save.Storage.Save();
            // Elsewhere than on Windows an open file lives on without its name, so saving goes on
            // after this and the loss has to be noticed.
            Directory.Delete(save.Data.Root, recursive: true);
        }
        var saver = new ChangeSaver(save.Storage);
        // Gives the saver enough updates to find that the folder is gone and to write everything
        // anew; then even a kill loses none of the three quests.
        for (var frame = 0; frame < 60; frame++)
            saver.Update();
        Assert.Equal(3, save.AfterAKill().GetAllValues<Saves.Rows.Quest>().Count);
        quests.quests[4] = 2;
        save.Storage.Save();
        Assert.Equal(SaveNews.WrittenAnew, save.Storage.News);
        Assert.Equal(4, save.AfterAKill().GetAllValues<Saves.Rows.Quest>().Count);
        // This time no updates follow: closing the storage in the ordinary way has to bring all
        // four quests back.
        Directory.Delete(save.Data.Root, recursive: true);
        Assert.Equal(4, save.Restart().GetAllValues<Saves.Rows.Quest>().Count);
    }

    /// Each of them let the game play on, and lost something or never saved again.
    [Theory]
    [InlineData("Item (", "Itel (")]
    [InlineData("ItemItem", "ItemItel")]
    [InlineData("rewardReceived", "rewardReceivee")]
    [InlineData("amount integer", "amount inteeer")]
    [InlineData("sqlite_sequencesqlite_sequence", "sqlite_sequencfsqlite_sequence")]
    public void A_declaration_with_a_wrong_letter_is_damage(string right, string wrong)
    {
        new ChangeSaver(save.Storage).Dispose();
        // Without the copy the game has to begin anew, which it must do properly: the item saved
        // below may not end in trouble.
        save.Data.Delete("saves/DataStorage.copy.gz");
        var bytes = File.ReadAllBytes(save.Path);
        var at = bytes.AsSpan().IndexOf(Encoding.ASCII.GetBytes(right));
        // Right and wrong are equally long, so nothing else in the file moves and only the
        // declaration is off.
        Encoding.ASCII.GetBytes(wrong).CopyTo(bytes, at);
        File.WriteAllBytes(save.Path, bytes);

        save.Storage.Open();
        Assert.Single(Directory.GetFiles(Path.GetDirectoryName(save.Path)!, "*damaged*"));
        var items = new InventoryStorage(save.Storage);
        items.Fill();
        items.items[3] = 5;
        save.Storage.Save();
        Assert.Null(save.Storage.Trouble);
    }

    [Fact]
    public void Of_games_that_start_together_on_a_new_computer_one_plays()
    {
        for (var round = 0; round < 4; round++)
        {
            // A new folder each round, because the contest is over creating the save, which
            // happens only once per folder.
            using var player = new SaveFolder(open: false);
            var playing = new ConcurrentBag<Storage>();
            Parallel.For(0, 3, _ =>
            {
                // Only the refusal for a save in use is expected. Any other exception gets through
                // and fails the test.
                try { playing.Add(new Storage(player.Data, SaveFolder.Program)); }
                catch (StorageException refused) when (refused.Message.Contains("in use by another program")) { }
            });
            Assert.Single(playing).Dispose();
        }
    }

    [Fact]
    public void A_save_deleted_by_hand_leaves_nothing_behind()
    {
        var quests = new QuestStorage(save.Storage);
        quests.Fill();
        quests.quests[1] = 2;
        save.Storage.Save();
        // The write-ahead log is copied while the save is open, because SQLite removes it when the
        // last connection closes. Put back later beside no database, it looks like the rest of a
        // killed game, and its quest must not turn up in the new save.
        File.Copy(save.Path + "-wal", save.Path + ".killed");
        save.Storage.Finish();
        File.Delete(save.Path);
        save.Data.Delete("saves/DataStorage.copy.gz");
        File.Move(save.Path + ".killed", save.Path + "-wal");

        save.Storage.Open();
        quests.Fill();
        Assert.Empty(quests.quests);
    }

    [Theory]
    [InlineData(null)]
    [InlineData("")]
    [InlineData("no database")]
    public void Without_a_sound_empty_save_there_is_a_clear_error_and_no_file(string? seed)
    {
        using var program = new SaveFolder(open: false);
        // With null there is no file at all, with an empty text one of no length, and then one
        // that isn't a database.
        if (seed != null)
            program.Data.Write("Empty/DataStorage.bytes.db", seed);
        using var player = new SaveFolder(open: false);

        var failure = Assert.Throws<StorageException>(() => new Storage(player.Data, program.Data));
        Assert.Contains("install the game anew", failure.Message);
        // A half-made save would be taken for the player's own at the next start.
        Assert.False(File.Exists(player.Path));
    }

    [Fact]
    public void A_second_game_on_the_same_save_is_refused()
    {
        // This process has to let go of the save first, or the other game would be the one
        // refused.
        save.Storage.Finish();
        KilledGame.Run(save, 0, meanwhile: () =>
            Assert.Contains("in use by another program", Assert.Throws<StorageException>(() => new Storage(save.Data, SaveFolder.Program)).Message));
        // Being in use must not be taken for damage, or the running game would lose its file.
        Assert.Empty(Directory.GetFiles(Path.GetDirectoryName(save.Path)!, "*damaged*"));
    }

    [Fact]
    public void A_save_of_an_older_version_gets_the_tables_that_came_later()
    {
        // Without this table the save looks like an older one; the restart has to create it and
        // leave the quest beside it alone.
        save.Storage.RunQuery("drop table Puzzle");
        save.Storage.RunQuery("insert into Quest values (1, 2)");
        var storage = save.Restart();
        Assert.Empty(storage.GetAllValues<Saves.Rows.Puzzle>());
        Assert.Single(storage.GetAllValues<Saves.Rows.Quest>());
    }

    [Fact]
    public void Named_saves_stay_in_their_folder()
    {
        using var folder = new SaveFolder(open: false);
        var files = new FileStorage(folder.Data);
        files.SaveBackup("start", "text");
        Assert.Equal("text", folder.Data.ReadText("ZipSaves/start.save"));
        // "a1" is written twice and ends as one file. "ba" contains an a but doesn't begin with
        // it, so it isn't among the files to send.
        foreach (var name in new[] { "a1", "ab", "ba", "a1" })
            files.Write(name, name + "!");
        Assert.Equal(("a1!", ""), (files.Read("a1"), files.Read("none")));
        Assert.Equal(["a1.json", "ab.json"], files.GetFilesToSend("a").Select(Path.GetFileName).Order());
        // Names that could lead out of the folder, or name no file, are refused before anything is
        // written.
        foreach (var name in new[] { "../x", "a/b", "..", "" })
            Assert.Throws<ArgumentException>(() => files.SaveBackup(name, "text"));
    }
}
