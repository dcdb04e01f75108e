using SQLitePCL;
using static SQLitePCL.raw;

namespace Cloudlift.Game.Saves;

/// A prepared statement: bind its values in order, then step through its rows.
/// It rewinds itself after the last row, so that it can be bound anew.
sealed class Statement(Database database, sqlite3_stmt handle) : IDisposable
{
    int bound;

    public Statement Bind(int value) => Bound(sqlite3_bind_int(handle, ++bound, value));
    public Statement Bind(long value) => Bound(sqlite3_bind_int64(handle, ++bound, value));
    public Statement Bind(double value) => Bound(sqlite3_bind_double(handle, ++bound, value));
    public Statement Bind(string? value) => Bound(value is null
        ? sqlite3_bind_null(handle, ++bound)
        : sqlite3_bind_text(handle, ++bound, value));

    public Statement Bind(object? value) => value switch
    {
        null => Bind((string?)null),
        string text => Bind(text),
        float or double or decimal => Bind(Convert.ToDouble(value, null)),
        _ => Bind(Convert.ToInt64(value, null)), // whole numbers, flags and enumerations
    };

    /// True while there is a row to read.
    public bool Step()
    {
        var result = sqlite3_step(handle);
        if (result == SQLITE_ROW)
            return true;
        var failure = result == SQLITE_DONE ? null : database.Failure(result);
        Rewind();
        return failure is null ? false : throw failure;
    }

    public void Run()
    {
        while (Step()) { }
    }

    /// The first column of the first row; 0 without a row.
    public long Number()
    {
        var number = 0L;
        if (Step())
        {
            number = Long(0);
            Rewind();
        }
        return number;
    }

    public int Int(int column) => sqlite3_column_int(handle, column);
    public long Long(int column) => sqlite3_column_int64(handle, column);
    public double Double(int column) => sqlite3_column_double(handle, column);
    public string? Text(int column) => sqlite3_column_type(handle, column) == SQLITE_NULL
        ? null
        : sqlite3_column_text(handle, column).utf8_to_string();

    public void Dispose() => handle.Dispose();

    void Rewind()
    {
        bound = 0;
        sqlite3_reset(handle);
        sqlite3_clear_bindings(handle);
    }

    Statement Bound(int result)
    {
        if (result == SQLITE_OK)
            return this;
        var failure = database.Failure(result);
        Rewind();
        throw failure;
    }
}
