using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using static SQLitePCL.raw;

namespace Cloudlift.Game.Saves;

/// Finds the file of the save database, or makes it, and sets a damaged one aside.
sealed class SaveFile(Folder data, Folder program)
{
    const string DatabaseName = "DataStorage.bytes.db";
    const string SeedName = "Empty/" + DatabaseName;

    readonly string path = data.Resolve("saves/" + DatabaseName);

    public Database Open()
    {
        // Two games that start together on a new computer must not both make the save.
        using var turn = TakeTurn();
        if (!File.Exists(path))
        {
            Log.Info("Database not in Persistent path");
            CopySeed();
        }
        Database database;
        try
        {
            database = Connect();
        }
        catch (StorageException failure) when (failure.IsDamage || failure.IsRefusal) // what is asked while opening makes sense in every sound save
        {
            Log.Error($"[DB] {failure.Message}. It is kept as {SetAside()}, and a new save begins.");
            CopySeed();
            database = Connect();
        }
        Log.Info("Final PATH: " + path);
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
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            // Left behind by a save that was deleted by hand: SQLite would play it into the new file.
            File.Delete(path + "-wal");
            File.Delete(path + "-journal");
            var seed = program.Read(SeedName);
            data.Write("saves/" + DatabaseName, seed);
            Log.Info($"store path {path} readed data {seed.Length} bytes");
            Log.Info("Database written");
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
            CheckPages(seed, seedPath);
            foreach (var table in SaveTables.All)
                if (!HasTable(seed, table.Name))
                    throw new StorageException($"it has no table {table.Name}");
            return seed;
        }
        catch (StorageException failure)
        {
            seed?.Dispose();
            throw new StorageException($"The empty save {seedPath}, which comes with the game, is missing or damaged; install the game anew. {failure.Message}", failure);
        }
    }

    string SetAside()
    {
        var aside = $"{path}.damaged-{DateTime.Now:yyyyMMdd-HHmmss}";
        for (var more = 2; File.Exists(aside); more++)
            aside = $"{path}.damaged-{DateTime.Now:yyyyMMdd-HHmmss}-{more}";
        File.Move(path, aside);
        foreach (var log in (string[])["-wal", "-journal"])
            if (File.Exists(path + log))
                File.Move(path + log, aside + log);
        return aside;
    }
}
