using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

/// Reading and writing rows. Table and column names come from the row classes, values are always bound.
/// Under an open tag every write belongs to its transaction.
public sealed partial class Storage
{
    Database Connection => connection ?? throw new StorageException("The save database is closed; open it before using it");

    Database Writing
    {
        get
        {
            if (tags.Count > 0)
                BeginTransaction();
            return Connection;
        }
    }

    public List<TRow> GetAllValues<TRow>() where TRow : class, new()
    {
        var rows = new List<TRow>();
        GetAllValues(rows);
        return rows;
    }

    /// Reads into the row objects that the list already holds.
    internal void GetAllValues<TRow>(List<TRow> rows) where TRow : class, new() => TableMap<TRow>.Instance.ReadAll(Connection, rows);

    /// Where the table gives out its keys, the row's own is replaced by the new one.
    internal void Insert<TRow>(TRow row) where TRow : class, new() => TableMap<TRow>.Instance.Insert(Writing, row);
    internal void Update<TRow>(TRow row) where TRow : class, new() => TableMap<TRow>.Instance.Update(Writing, row);
    internal void Delete<TRow>(TRow row) where TRow : class, new() => TableMap<TRow>.Instance.Delete(Writing, row);

    /// Runs one fixed statement; its values go into the places marked "?".
    public void RunQuery(string query, params ReadOnlySpan<object?> values)
    {
        ReadTablesAnew();
        Bind(Writing, query, values).Run();
    }

    /// The rows that a fixed "select *" finds.
    public List<TRow> Query<TRow>(string query, params ReadOnlySpan<object?> values) where TRow : class, new()
    {
        var rows = new List<TRow>();
        for (var statement = Bind(Connection, query, values); statement.Step();)
        {
            rows.Add(new TRow());
            TableMap<TRow>.Instance.Read(statement, rows[^1]);
        }
        return rows;
    }

    /// The stored number, whatever a mirror says; 0 without a row.
    public long GetStoredLong(IntegerType type) =>
        Connection.Prepare($"select {nameof(IntegerValues.value)} from {nameof(IntegerValues)} where {nameof(IntegerValues.id)} = ?").Bind((int)type).Number();

    /// The commands that the server hasn't accepted yet, and those that fell out from between them (see ServerCommandsStorage):
    /// counted by their ids, it costs the same for one and for the hundred thousand of a player who was never online.
    public int GetNumCommands() => (int)Connection.Prepare(
        $"select (select max({nameof(Command.id)}) from {nameof(Command)}) - (select min({nameof(Command.id)}) from {nameof(Command)}) + 1")
            .Number() + commands.Count;

    static Statement Bind(Database database, string query, ReadOnlySpan<object?> values)
    {
        var statement = database.Prepare(query);
        foreach (var value in values)
            statement.Bind(value);
        return statement;
    }
}
