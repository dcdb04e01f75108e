/*
 * Tries out SavesTool, which keeps saves by name in ZipSaves and puts them back in place of the
 * live one. It works in two ways: with the open Storage handed to it, or on the files alone after
 * that Storage has been finished. Tool and Live bring the storage into the state that each way
 * needs, and so the order of their calls matters: Tool(false) closes it and Live(false) opens it
 * again. The tests compare whole dumps taken before and after.
 */
using System.Text.Json.Nodes;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Tests;

/// Saves that developers keep and bring back.
public sealed class SavesToolTests : IDisposable
{
    readonly LogCapture log = Log.Capture();
    readonly SaveFolder save = new();

    /// <summary>
    /// The storage is closed and its folder deleted while the log is still being captured.
    /// </summary>
    public void Dispose()
    {
        save.Dispose();
        log.Dispose();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_kept_save_comes_back_whole_and_what_it_replaces_is_kept_too(bool isOpen)
    {
        new PlayerTables(save.Storage).Play();
        save.Storage.Save();
        var before = save.Storage.GetWholeDump();
        var tool = Tool(isOpen);
        tool.Keep("before the winch");

        // Tool(false) has finished the storage, and the model below needs it open to read and
        // write.
        if (!isOpen)
            save.Storage.Open();
        var inventory = new InventoryStorage(save.Storage);
        inventory.Fill();
        // Play left 250 of item 3, so this makes the live save differ from the kept one.
        inventory.items[3] = 1;
        save.Storage.Save();
        var after = save.Storage.GetWholeDump();
        Assert.NotEqual(before, after);
        // Made again because the storage may have been reopened above: in the closed case it has
        // to be finished before files are replaced.
        tool = Tool(isOpen);

        tool.LoadSave("before the winch");
        Assert.Equal(before, Live(isOpen));
        // Live has left the storage open in both cases. Finishing it completes the database file
        // and its packed copy, which can then be compared byte for byte.
        save.Storage.Finish();
        // Should it be damaged tomorrow, its copy has to be its own.
        Assert.True(LoadingHelper.TryUnpack(save.Data.Read("saves/DataStorage.copy.gz"), out var copy));
        Assert.Equal(File.ReadAllBytes(save.Path), copy.ToArray());
        // The open case needs a running storage again. In the closed case Tool finishes it a
        // second time, so Finish has to bear being repeated.
        if (isOpen)
            save.Storage.Open();

        // LoadSave put the save that it displaced under this name, so loading it undoes the first
        // load.
        Tool(isOpen).LoadSave(SavesTool.Replaced);
        Assert.Equal(after, Live(isOpen));
        Assert.Equal(["before the winch", "replaced"], tool.GetSaveList().Order());
        Assert.Empty(log.Errors);
    }

    /// Somebody has deleted the save, but not all of it, or has ended the tool in the middle of its work.
    [Fact]
    public void A_kept_save_comes_back_whatever_is_left_of_others()
    {
        new PlayerTables(save.Storage).Play();
        save.Storage.Save();
        var before = save.Storage.GetWholeDump();
        Tool(isOpen: true).Keep("good");
        save.Storage.RunQuery("insert into Item (id, amount) values (99, 1)");
        // Read while the storage is open, because SQLite removes the write-ahead log when the last
        // connection closes. It holds item 99, which the kept save lacks.
        var log = File.ReadAllBytes(save.Path + "-wal");
        var tool = Tool(isOpen: false);
        // An unfinished working folder with just the first statement of the dump in it.
        using (var half = new Storage(new(save.Data.Resolve("saves.new")), SaveFolder.Program))
            half.ExecuteDump(before[..(before.IndexOf('\n') + 1)]);
        Directory.Delete(save.Data.Resolve("saves"), recursive: true);
        // SQLite takes a log lying beside a database as part of it, so if this one stayed there,
        // item 99 could turn up in the restored save.
        save.Data.Write("saves/DataStorage.bytes.db-wal", log);

        tool.LoadSave("good");
        Assert.Equal(before, Live(isOpen: false));
    }

    /// The next game would open it.
    [Fact]
    public void What_only_the_copy_has_is_kept_too_when_somebody_begins_anew()
    {
        new PlayerTables(save.Storage).Play();
        save.Storage.Save();
        var before = save.Storage.GetWholeDump();
        var tool = Tool(isOpen: false);
        // With the database file gone, the packed copy is the one place that still has the
        // player's rows.
        File.Delete(save.Path);
        Assert.True(tool.BeginAnew());
        Assert.Equal("", Live(isOpen: false));
        // The tool was made for a save that nobody has open, but Live has just opened it.
        save.Storage.Finish();
        tool.LoadSave(SavesTool.Replaced);
        Assert.Equal(before, Live(isOpen: false));
    }

    [Theory]
    [InlineData("")]
    [InlineData("\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0")]
    [InlineData("insert into Item ( id, amount ) values(3, 250);\r\ninsert into Item ( id, amou")]
    [InlineData("insert into Item ( id, amount, glitter ) values(3, 250, 1);")]
    [InlineData("insert into Airship ( id ) values(3);")]
    [InlineData("insert into Item ( id, amount ) values(3, 250); insert into Item ( id, amount ) values(3, 250);")]
    [InlineData("insert into Item ( id, amount ) values(3, 250); delete from Item where id = 3;")]
    public void What_is_damaged_or_from_the_future_changes_nothing(string text)
    {
        new PlayerTables(save.Storage).Play();
        save.Storage.Save();
        var before = save.Storage.GetWholeDump();
        // Written directly, since Keep would produce a sound file. An empty text is refused here
        // although ExecuteDump accepts one, and a good first statement doesn't save a text whose
        // later one is bad.
        save.Data.Write("ZipSaves/odd.save", text);

        var tool = Tool(isOpen: false);
        Assert.Throws<StorageException>(() => tool.LoadSave("odd"));
        Assert.Equal(before, Live(isOpen: false));
        // No working folder such as saves.new may stay behind. In ordinal order the capital Z
        // comes before the small s.
        Assert.Equal([save.Data.Resolve("ZipSaves"), save.Data.Resolve("saves")], Directory.GetDirectories(save.Data.Root).Order(StringComparer.Ordinal));
    }

    [Theory]
    [InlineData("../saves/DataStorage.bytes.db")]
    [InlineData("/etc/passwd")]
    [InlineData("..")]
    [InlineData("C:x")]
    [InlineData("")]
    public void A_name_that_leads_elsewhere_is_refused(string name)
    {
        var tool = Tool(isOpen: true);
        // Each way to use a name has to refuse it by itself, on every platform, even where C:x
        // would be an ordinary file name.
        foreach (var use in new[] { tool.Keep, tool.LoadSave, tool.Forget, name => tool.SaveToFile(new JsonObject(), name, isOnlyName: true) })
            Assert.Throws<ArgumentException>(() => use(name));
    }

    [Fact]
    public void Nothing_is_replaced_while_a_game_has_the_save_open()
    {
        save.Data.Write("ZipSaves/a.save", "insert into Item ( id, amount ) values(3, 250);");
        // Built directly because Tool(false) would close the storage. This tool isn't told of the
        // open one and has to find out by itself.
        var tool = new SavesTool(save.Data, SaveFolder.Program);
        Assert.Throws<StorageException>(() => tool.LoadSave("a"));
        Assert.Throws<StorageException>(tool.DropSave);
        Assert.True(File.Exists(save.Path));
        // No "replaced" in the list: the refusal comes before anything is set aside.
        Assert.Equal(["a"], tool.GetSaveList());
    }

    [Fact]
    public void Dropping_the_live_save_leaves_bundles()
    {
        foreach (var name in new[] { "a.bundle", "b.BUNDLE" })
            save.Data.Write($"saves/{name}", "x");
        Tool(isOpen: true).DropSave();
        // The ending is matched by case, so b.BUNDLE goes along with the database.
        Assert.Equal("a.bundle", Path.GetFileName(Assert.Single(Directory.GetFiles(save.Data.Resolve("saves")))));
        save.Storage.Open();
        Assert.Equal("", save.Storage.GetWholeDump());
    }

    [Fact]
    public void Files_are_listed_without_their_ending_and_read_as_text()
    {
        var tool = Tool(isOpen: true);
        Assert.Empty(tool.GetSaveList());
        // Left out are other endings, no ending, an ending without a name and, where the system
        // allows such a file, a name with a colon.
        foreach (var name in new[] { "morning.save", "notes.txt", "a", ".save", ".DS_Store", OperatingSystem.IsWindows() ? "b" : "at 12:30.save" })
            save.Data.Write($"ZipSaves/{name}", "");
        Assert.Equal(["morning"], tool.GetSaveList());

        save.Data.Write("saves/small.json", "{ Ю }");
        var all = tool.GetSaveData().AsObject();
        // One entry for each file, the binary database included.
        Assert.Equal(Directory.GetFiles(save.Data.Resolve("saves")).Length, all.Count);
        Assert.Equal("{ Ю }", (string?)all["small.json"]);
        tool.SaveToFile(all, "x", isOnlyName: true);
        // The second call overwrites the first under the same name, and letters outside ASCII stay
        // readable instead of being escaped.
        tool.SaveToFile(new JsonObject { ["Ю"] = 1 }, "x", isOnlyName: true);
        Assert.Equal("""{"Ю":1}""", save.Data.ReadText("ZipSaves/x.save"));
    }

    /// With the live save in its hands, as inside a running game, or with nobody having it open.
    SavesTool Tool(bool isOpen)
    {
        if (!isOpen)
            save.Storage.Finish();
        return new(save.Data, SaveFolder.Program, isOpen ? save.Storage : null);
    }

    string Live(bool isOpen)
    {
        if (!isOpen)
            save.Storage.Open();
        return save.Storage.GetWholeDump();
    }
}
