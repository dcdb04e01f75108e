using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Saves;

/// The empty save that comes with the program. Every save begins as its copy, and must declare what it declares.
sealed class EmptySave(Folder program)
{
    const string Name = "Empty/" + SaveFile.DatabaseName;

    readonly string path = program.Resolve(Name);

    /// The file itself, proved whole.
    public byte[] Read()
    {
        Open().Dispose();
        return program.Read(Name);
    }

    Database Open()
    {
        Database? seed = null;
        try
        {
            seed = new Database(path, readOnly: true);
            // On Windows even those who only read it keep each other out for a moment.
            seed.Run("pragma busy_timeout = 500");
            seed.CheckPages();
            foreach (var table in SaveTables.All)
                if (!seed.HasTable(table.Name))
                    throw new StorageException($"it has no table {table.Name}");
            return seed;
        }
        catch (StorageException failure)
        {
            seed?.Dispose();
            throw new StorageException($"The empty save {path}, which comes with the game, is missing or damaged; install the game anew. {failure.Message}",
                failure);
        }
    }

    /// A declaration with one wrong letter would let the game play on and never save again. Tables that the game doesn't
    /// know, and further columns, are those of a newer version.
    public void CheckDeclarations(Database database)
    {
        var entries = database.Prepare("select type, name, tbl_name, sql from sqlite_master where name not like 'sqlite_autoindex%'");
        var damaged = new List<string>();
        while (entries.Step())
            if (entries.Text(0) is not ("table" or "index" or "trigger" or "view")
                || entries.Text(0) == "table" && (entries.Text(1) != entries.Text(2) || !Declares(entries.Text(3), entries.Text(1)!)))
                damaged.Add(entries.Text(1) ?? "?");
        if (!database.HasTable("sqlite_sequence"))
            damaged.Add("sqlite_sequence"); // which gives out the keys
        if (damaged.Count == 0)
        {
            using var seed = Open();
            damaged.AddRange(from table in SaveTables.All
                             where database.HasTable(table.Name) && ColumnsOf(seed, table.Name).Except(ColumnsOf(database, table.Name)).Any()
                             select table.Name);
        }
        if (damaged.Count > 0)
            throw database.Damage($"the declaration of {string.Join(", ", damaged)} makes no sense");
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
    public void AddNewTables(Database database)
    {
        if (!SaveTables.All.Any(table => !database.HasTable(table.Name)))
            return;
        using var seed = Open();
        foreach (var table in SaveTables.All)
            if (!database.HasTable(table.Name))
            {
                var declaration = seed.Prepare("select sql from sqlite_master where type = 'table' and name = ?").Bind(table.Name);
                declaration.Step();
                database.Run(declaration.Text(0)!);
                declaration.Run();
                Log.Info($"[DB] New table {table.Name}");
            }
    }
}
