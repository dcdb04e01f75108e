using System.Collections.Concurrent;
using System.Text;
using Cloudlift.Engine.Assets;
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
        save.Dispose();
        log.Dispose();
    }

    [Theory]
    [InlineData("no database at all")]
    [InlineData("cut off")]
    [InlineData("a broken page")]
    public void A_damaged_save_is_set_aside_and_the_player_can_go_on(string damage)
    {
        var quests = new QuestStorage(save.Storage);
        quests.Fill();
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

        save.Storage.Open();

        quests.Fill();
        Assert.Empty(quests.quests);
        var aside = Assert.Single(Directory.GetFiles(Path.GetDirectoryName(save.Path)!, "*damaged*"));
        Assert.Equal(bytes, File.ReadAllBytes(aside));
        Assert.Contains(aside, Assert.Single(log.Errors));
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
        var bytes = File.ReadAllBytes(save.Path);
        var at = bytes.AsSpan().IndexOf(Encoding.ASCII.GetBytes(right));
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
            using var player = new SaveFolder(open: false);
            var playing = new ConcurrentBag<Storage>();
            Parallel.For(0, 3, _ =>
            {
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
        var killed = File.ReadAllBytes(save.Path + "-wal");
        save.Storage.Finish();
        File.Delete(save.Path);
        File.WriteAllBytes(save.Path + "-wal", killed);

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
        if (seed != null)
            program.Data.Write("Empty/DataStorage.bytes.db", seed);
        using var player = new SaveFolder(open: false);

        var failure = Assert.Throws<StorageException>(() => new Storage(player.Data, program.Data));
        Assert.Contains("install the game anew", failure.Message);
        Assert.False(File.Exists(player.Path));
    }

    [Fact]
    public void A_second_game_on_the_same_save_is_refused()
    {
        var failure = Assert.Throws<StorageException>(() => new Storage(save.Data, SaveFolder.Program));
        Assert.Contains("in use by another program", failure.Message);
        Assert.Empty(Directory.GetFiles(Path.GetDirectoryName(save.Path)!, "*damaged*"));
    }

    [Fact]
    public void A_save_of_an_older_version_gets_the_tables_that_came_later()
    {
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
        foreach (var name in new[] { "a1", "ab", "ba", "a1" })
            files.Write(name, name + "!");
        Assert.Equal(("a1!", ""), (files.Read("a1"), files.Read("none")));
        Assert.Equal(["a1.json", "ab.json"], files.GetFilesToSend("a").Select(Path.GetFileName).Order());
        foreach (var name in new[] { "../x", "a/b", "..", "" })
            Assert.Throws<ArgumentException>(() => files.SaveBackup(name, "text"));
    }
}
