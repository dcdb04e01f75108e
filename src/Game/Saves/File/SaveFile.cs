using System.IO.Compression;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using static SQLitePCL.raw;

namespace Cloudlift.Game.Saves;

/// Finds the file of the save database, or makes it. A damaged one is set aside, and the last good copy opened instead.
sealed class SaveFile(Folder data, Folder program)
{
    internal const string DatabaseName = "DataStorage.bytes.db";
    const string SeedName = "Empty/" + DatabaseName;
    internal const string CopyName = "saves/DataStorage.copy.gz";
    const string ReserveName = "saves/DataStorage.reserve";

    /// Bytes; the changes of a few minutes need less.
    const int ReserveSize = 256 << 10;

    readonly string path = data.Resolve("saves/" + DatabaseName), logPath = data.Resolve("saves/" + DatabaseName + "-wal");

    /// What became of the save that should have been opened.
    public SaveNews News { get; private set; }

    public Database Open()
    {
        var database = Provide(OpenOrReplace());
        Log.Info("Final PATH: " + path);
        return database;
    }

    /// For the next bad day.
    Database Provide(Database database)
    {
        KeepCopy(database);
        if (!KeepReserve())
            TakeLittleRoom(database);
        return database;
    }

    Database OpenOrReplace()
    {
        // Two games that start together on a new computer must not both make the save.
        using var turn = TakeTurn();
        if (!File.Exists(path))
        {
            Log.Info("Database not in Persistent path");
            if (!PutCopy())
                CopySeed();
            else
                Log.Error($"[DB] {path} was gone. Its copy is opened.");
        }
        try
        {
            return Connect();
        }
        catch (StorageException failure) when (IsLost(failure))
        {
            var aside = SetAside();
            if (PutCopy())
                try
                {
                    var copy = Connect();
                    Log.Error($"[DB] {failure.Message}. It is kept as {aside}, and its copy is opened.");
                    return copy;
                }
                catch (StorageException damage) when (IsLost(damage))
                {
                    Log.Error($"[DB] The copy is damaged, too: {damage.Message}");
                }
            Log.Error($"[DB] {failure.Message}. It is kept as {aside}, and a new save begins.");
            News = SaveNews.BegunAnew;
            CopySeed();
            return Connect();
        }
    }

    /// What is asked while opening makes sense in every sound save.
    static bool IsLost(StorageException failure) => failure.IsDamage || failure.IsRefusal;

    /// The copy becomes the save, and stays: whenever the game ends, one of the two is there.
    bool PutCopy()
    {
        if (ReadCopy() is not { } copy)
            return false;
        try
        {
            Put(copy);
        }
        catch (StorageException)
        {
            GiveUpReserve(); // there may be no room for it
            Put(copy);
        }
        News = SaveNews.CopyOpened;
        return true;
    }

    /// None when there is no copy, or one with a wrong bit: it brings its own sum.
    byte[]? ReadCopy()
    {
        try
        {
            return data.Exists(CopyName) && LoadingHelper.TryUnpack(data.Read(CopyName), out var copy, int.MaxValue) ? copy.ToArray() : null;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// After each good opening, and when the game is closed.
    public void KeepCopy(Database open)
    {
        try
        {
            open.Run("pragma wal_checkpoint(truncate)");
            var save = open.ReadWhole();
            if (ReadCopy()?.AsSpan().SequenceEqual(save) != true)
            {
                using var packed = new MemoryStream();
                using (var gzip = new GZipStream(packed, CompressionLevel.Optimal, leaveOpen: true))
                    gzip.Write(save);
                data.Write(CopyName, packed.GetBuffer().AsSpan(0, (int)packed.Length));
            }
            File.SetLastWriteTimeUtc(data.Resolve(CopyName), File.GetLastWriteTimeUtc(path)); // see CheckNothingTurned
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or StorageException)
        {
            Log.Warning($"[DB] No copy of the save was made: {failure.Message}");
        }
    }

    /// Nobody has written the save since the game was closed, and still it is another one: a disk forgets, too. What has become
    /// of a number no other check can tell.
    void CheckNothingTurned(Database database)
    {
        if (new FileInfo(logPath) is { Exists: true, Length: > 0 } // the game was killed: there is more than the copy has
            || !data.Exists(CopyName) || File.GetLastWriteTimeUtc(data.Resolve(CopyName)) != File.GetLastWriteTimeUtc(path))
            return;
        if (ReadCopy() is { } copy && !copy.AsSpan().SequenceEqual(database.ReadWhole()))
            throw new StorageException(path, SQLITE_CORRUPT, "it isn't what the game has left there");
    }

    /// A file without meaning that holds room on the disk. On a full one it is as large as it can be, and the answer is false.
    public bool KeepReserve()
    {
        var reserve = new FileInfo(data.Resolve(ReserveName));
        if (reserve.Exists && reserve.Length >= ReserveSize)
            return true;
        try
        {
            var bytes = new byte[ReserveSize];
            Random.Shared.NextBytes(bytes); // some disks need no room for zeros
            File.WriteAllBytes(reserve.FullName, bytes);
            return true;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[DB] There is no room in reserve: {failure.Message}");
            return false;
        }
    }

    /// The disk is full. Changes gather in a log beside the save; moved into the save they need no more room, and the log begins anew.
    public void UseReserve(Database open)
    {
        GiveUpReserve();
        TakeLittleRoom(open);
        open.Run("pragma wal_checkpoint(restart)");
    }

    void GiveUpReserve() => data.Delete(ReserveName);

    /// Otherwise the log would take all that is left, and the save itself couldn't grow any more. Pages.
    static void TakeLittleRoom(Database open) => open.Run("pragma wal_autocheckpoint = 10");

    /// Somebody deleted the folder, or the log with the latest changes, while the game has the save open; only some systems let them.
    public bool IsGone => !File.Exists(path) || !File.Exists(logPath);

    /// What the open database still knows becomes the save again.
    public Database WriteAnew(Database open)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.Delete(path + ".new");
        open.Prepare("vacuum into ?").Bind(path + ".new").Run();
        open.Dispose(); // first: it would take the new one's log for its own
        File.Move(path + ".new", path, overwrite: true);
        var database = Provide(Connect());
        News = SaveNews.WrittenAnew;
        Log.Warning($"[DB] {path} was deleted while the game is played. It is there again, with all that was reached");
        return database;
    }

    Database Connect()
    {
        var database = new Database(path);
        try
        {
            // One game at a time: a second one would overwrite what the first has saved.
            // One that is just ending gets a moment to let go.
            database.Run("pragma busy_timeout = 500");
            database.Run("pragma locking_mode = exclusive");
            if (database.IsReadOnly)
                throw new StorageException(path, SQLITE_READONLY, "it is write-protected");
            // A commit is then a short write at the end of a log. It outlives the game's sudden end;
            // when the whole machine stops, the last moments may be missing, but nothing is cut in half.
            database.Run("pragma journal_mode = wal");
            database.Run("pragma synchronous = normal");
            CheckPages(database, path);
            CheckNothingTurned(database);
            if (database.IsReadOnly) // now that it was read: the file's own head forbids it
                throw new StorageException(path, SQLITE_CORRUPT, "it says that nobody may write it");
            CheckDeclarations(database);
            database.Run("begin immediate");
            AddNewTables(database);
            database.Run("commit");
            return database;
        }
        catch
        {
            database.Dispose();
            throw;
        }
    }

    static void CheckPages(Database database, string path)
    {
        var check = database.Prepare("pragma quick_check(1)");
        var answer = check.Step() ? check.Text(0) : null;
        check.Run();
        if (answer != "ok")
            throw new StorageException(path, SQLITE_CORRUPT, answer ?? "no answer");
    }

    /// A declaration with one wrong letter would let the game play on and never save again. Tables that the game doesn't
    /// know, and further columns, are those of a newer version.
    void CheckDeclarations(Database database)
    {
        var entries = database.Prepare("select type, name, tbl_name, sql from sqlite_master where name not like 'sqlite_autoindex%'");
        var damaged = new List<string>();
        while (entries.Step())
            if (entries.Text(0) is not ("table" or "index" or "trigger" or "view")
                || entries.Text(0) == "table" && (entries.Text(1) != entries.Text(2) || !Declares(entries.Text(3), entries.Text(1)!)))
                damaged.Add(entries.Text(1) ?? "?");
        if (!HasTable(database, "sqlite_sequence"))
            damaged.Add("sqlite_sequence"); // which gives out the keys
        if (damaged.Count == 0)
        {
            using var seed = OpenSeed();
            damaged.AddRange(from table in SaveTables.All
                             where HasTable(database, table.Name) && ColumnsOf(seed, table.Name).Except(ColumnsOf(database, table.Name)).Any()
                             select table.Name);
        }
        if (damaged.Count > 0)
            throw new StorageException(path, SQLITE_CORRUPT, $"the declaration of {string.Join(", ", damaged)} makes no sense");
    }

    static bool Declares(string? sql, string table) =>
        sql?.Split([' ', '(', '"', '[', ']', '`'], 4, StringSplitOptions.RemoveEmptyEntries) is [_, "table" or "TABLE", var name, ..] && name == table;

    /// Each with its type, and whether it is the key.
    static List<(string?, string?, int)> ColumnsOf(Database database, string table)
    {
        var columns = new List<(string?, string?, int)>();
        for (var all = database.Prepare("select name, type, pk from pragma_table_info(?)").Bind(table); all.Step();)
            columns.Add((all.Text(0), all.Text(1)?.ToLowerInvariant(), all.Int(2)));
        return columns;
    }

    /// A save of an older version of the game gets the tables that came later.
    void AddNewTables(Database database)
    {
        if (!SaveTables.All.Any(table => !HasTable(database, table.Name)))
            return;
        using var seed = OpenSeed();
        foreach (var table in SaveTables.All)
            if (!HasTable(database, table.Name))
            {
                var declaration = seed.Prepare("select sql from sqlite_master where type = 'table' and name = ?").Bind(table.Name);
                declaration.Step();
                database.Run(declaration.Text(0)!);
                declaration.Run();
                Log.Info($"[DB] New table {table.Name}");
            }
    }

    static bool HasTable(Database database, string name) =>
        database.Prepare("select count(*) from sqlite_master where type = 'table' and name = ?").Bind(name).Number() > 0;

    /// Held while the file is looked for, made and locked; another game that starts meanwhile waits for it.
    FileStream TakeTurn()
    {
        var door = path + ".opening";
        for (var waited = 0; ; waited += 20)
            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(path)!);
                return new(door, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (File.Exists(door) && waited < 5000)
            {
                Thread.Sleep(20);
            }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
            {
                throw NoSaveHere(failure);
            }
    }

    StorageException NoSaveHere(Exception failure) =>
        new($"No save can be made at {path}: {failure.Message} Check the rights of the folder, or choose another with --data DIR.", failure);

    void CopySeed()
    {
        OpenSeed().Dispose();
        var seed = program.Read(SeedName);
        Put(seed);
        Log.Info($"store path {path} readed data {seed.Length} bytes");
        Log.Info("Database written");
    }

    void Put(byte[] save)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            // Left behind by a save that was deleted by hand: SQLite would play it into the new file.
            File.Delete(logPath);
            File.Delete(path + "-journal");
            data.Write("saves/" + DatabaseName, save);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            throw NoSaveHere(failure);
        }
    }

    /// The empty save that comes with the program, proved whole before anything is made of it.
    Database OpenSeed()
    {
        var seedPath = program.Resolve(SeedName);
        Database? seed = null;
        try
        {
            seed = new Database(seedPath, readOnly: true);
            // On Windows even those who only read it keep each other out for a moment.
            seed.Run("pragma busy_timeout = 500");
            CheckPages(seed, seedPath);
            foreach (var table in SaveTables.All)
                if (!HasTable(seed, table.Name))
                    throw new StorageException($"it has no table {table.Name}");
            return seed;
        }
        catch (StorageException failure)
        {
            seed?.Dispose();
            throw new StorageException($"The empty save {seedPath}, which comes with the game, is missing or damaged; install the game anew. {failure.Message}",
                failure);
        }
    }

    /// Copied, so that the damaged one is replaced and never missing; moved when there is no room for both.
    string SetAside()
    {
        var aside = $"{path}.damaged-{DateTime.Now:yyyyMMdd-HHmmss}";
        for (var more = 2; File.Exists(aside); more++)
            aside = $"{path}.damaged-{DateTime.Now:yyyyMMdd-HHmmss}-{more}";
        try
        {
            File.Copy(path, aside);
        }
        catch (IOException)
        {
            File.Move(path, aside, overwrite: true);
        }
        foreach (var log in (string[])["-wal", "-journal"])
            if (File.Exists(path + log))
                File.Move(path + log, aside + log);
        return aside;
    }
}

/// What the player should hear about their save.
public enum SaveNews
{
    None,

    /// The save was damaged. Its copy has taken its place.
    CopyOpened,

    /// The save was damaged, and there was no good copy.
    BegunAnew,

    /// The save had been deleted while the game was played.
    WrittenAnew,
}
