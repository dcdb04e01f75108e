/*
 * Builds the SQL for a row class by reflection and moves values between its objects and a prepared
 * Statement. FindColumns makes a Column of each public property, the constructor writes four
 * statement texts from their names, and the methods prepare these on the database they are given.
 * Placeholders are filled by position, so the loops that bind must follow the order of the texts.
 */
using System.Reflection;
using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

/// How the rows of a class lie in their table: the table is named after the class, the columns are
/// its properties in the order written, and the first of them is the primary key.
abstract class TableMap(Type row, string[] columns)
{
    public string Name { get; } = row.Name;
    public string[] Columns { get; } = columns;
    public bool HasAutoKey { get; } = row.IsDefined(typeof(AutoKeyAttribute), inherit: false);

    /// Part of a save text.
    public bool IsSaved { get; } = row.IsAssignableTo(typeof(ISQLDumper));

    /// The values of every row as they stand in a save text.
    public abstract IEnumerable<string> Dump(Database database);
}

sealed class TableMap<TRow> : TableMap where TRow : class, new()
{
    static readonly Column[] Mapped = FindColumns(); // needed by the next line

    /// <summary>
    /// Static fields are set in the order written: above Mapped, this constructor would find it
    /// still null.
    /// </summary>
    public static readonly TableMap<TRow> Instance = new();

    readonly string selectAll, insert, update, delete;

    TableMap() : base(typeof(TRow), [.. Mapped.Select(column => column.Name)])
    {
        // For ActionsContainers, with id and status, the update reads: update "ActionsContainers"
        // set "status" = ? where "id" = ?. Its insert names both columns, as the class has no
        // AutoKey.
        var names = string.Join(", ", Columns.Select(Quote));
        var inserted = Columns.Skip(HasAutoKey ? 1 : 0).ToArray();
        var key = Quote(Columns[0]);
        selectAll = $"select {names} from {Quote(Name)} order by {key}";
        insert = $"insert into {Quote(Name)} ({string.Join(", ", inserted.Select(Quote))}) values ({string.Join(", ", inserted.Select(_ => "?"))})";
        update = $"update {Quote(Name)} set {string.Join(", ", Columns.Skip(1).Select(column => Quote(column) + " = ?"))} where {key} = ?";
        delete = $"delete from {Quote(Name)} where {key} = ?";
    }

    /// Reads every row, in the order of the keys, into the objects that the list holds from last time.
    public void ReadAll(Database database, List<TRow> rows)
    {
        // Objects are used again: with five in the list and three rows, the first three are
        // overwritten and the last two removed. An object may thus hold another row than before.
        var count = 0;
        for (var statement = database.Prepare(selectAll); statement.Step(); count++)
        {
            if (count == rows.Count)
                rows.Add(new TRow());
            Read(statement, rows[count]);
        }
        rows.RemoveRange(count, rows.Count - count);
    }

    public void Read(Statement statement, TRow row)
    {
        for (var i = 0; i < Mapped.Length; i++)
            Mapped[i].Read(statement, i, row);
    }

    /// A key that the table gives out itself is afterwards found in the row.
    public void Insert(Database database, TRow row)
    {
        var statement = database.Prepare(insert);
        // Starts at 1 for an automatic key, just as the text leaves that column out; otherwise
        // every value would land one placeholder too early.
        for (var i = HasAutoKey ? 1 : 0; i < Mapped.Length; i++)
            Mapped[i].Bind(statement, row);
        statement.Run();
        if (HasAutoKey)
            SetKey(row, database.LastInsertedId);
    }

    public void Update(Database database, TRow row)
    {
        var statement = database.Prepare(update);
        for (var i = 1; i < Mapped.Length; i++)
            Mapped[i].Bind(statement, row);
        // The key is bound last because its placeholder stands in the where clause, behind all the
        // set ones.
        statement.Bind(Key(row)).Run();
    }

    public void Delete(Database database, TRow row) => database.Prepare(delete).Bind(Key(row)).Run();

    /// <summary>
    /// The cast holds only while the first property is an int; a long key would throw here.
    /// </summary>
    public int Key(TRow row) => ((Column<int>)Mapped[0]).Get(row);
    public void SetKey(TRow row, int key) => ((Column<int>)Mapped[0]).Set(row, key);

    public override IEnumerable<string> Dump(Database database)
    {
        // A list of its own, so that no objects in use elsewhere are overwritten. The cast to
        // ISQLDumper fails for rows where IsSaved is false.
        var rows = new List<TRow>();
        ReadAll(database, rows);
        return rows.Cast<ISQLDumper>().Select(row => row.ToDump());
    }

    static string Quote(string name) => $"\"{name}\"";

    /// <summary>
    /// GetProperties promises no order, so the metadata token restores the written one. Whichever
    /// property comes first becomes the key.
    /// </summary>
    static Column[] FindColumns() => [.. typeof(TRow).GetProperties().OrderBy(property => property.MetadataToken).Select(Map)];

    /// <summary>
    /// Other types, such as double or int?, throw as soon as the map of the class is first used. A
    /// null in a number column reads as 0, in a text column as null.
    /// </summary>
    static Column Map(PropertyInfo property) => Type.GetTypeCode(property.PropertyType) switch
    {
        TypeCode.Int32 => new Column<int>(property, (row, i) => row.Int(i), (row, value) => row.Bind(value)),
        TypeCode.Int64 => new Column<long>(property, (row, i) => row.Long(i), (row, value) => row.Bind(value)),
        TypeCode.Boolean => new Column<bool>(property, (row, i) => row.Int(i) != 0, (row, value) => row.Bind(value ? 1 : 0)),
        TypeCode.Single => new Column<float>(property, (row, i) => (float)row.Double(i), (row, value) => row.Bind(value)),
        TypeCode.String => new Column<string?>(property, (row, i) => row.Text(i), (row, value) => row.Bind(value)),
        _ => throw new NotSupportedException($"{typeof(TRow).Name}.{property.Name}: a column can't be a {property.PropertyType.Name}"),
    };

    abstract class Column(string name)
    {
        public string Name => name;
        public abstract void Read(Statement statement, int index, TRow row);
        public abstract void Bind(Statement statement, TRow row);
    }

    sealed class Column<T>(PropertyInfo property, Func<Statement, int, T> read, Action<Statement, T> bind) : Column(property.Name)
    {
        /// <summary>
        /// Delegates made once per column spare a reflection call for each value; the property
        /// needs both a getter and a setter.
        /// </summary>
        public readonly Func<TRow, T> Get = property.GetMethod!.CreateDelegate<Func<TRow, T>>();
        public readonly Action<TRow, T> Set = property.SetMethod!.CreateDelegate<Action<TRow, T>>();

        public override void Read(Statement statement, int index, TRow row) => Set(row, read(statement, index));
        public override void Bind(Statement statement, TRow row) => bind(statement, Get(row));
    }
}
