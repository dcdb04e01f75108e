using System.Runtime.InteropServices;
using SQLitePCL;
using static SQLitePCL.raw;

namespace Cloudlift.Game.Saves;

/// One open SQLite file. Statements are prepared once and kept until it closes.
sealed class Database : IDisposable
{
    readonly string path;
    readonly sqlite3 handle;
    readonly Dictionary<string, Statement> statements = [];

    static Database() => Batteries_V2.Init();

    public Database(string path, bool readOnly = false)
    {
        this.path = path;
        var result = sqlite3_open_v2(path, out handle, readOnly ? SQLITE_OPEN_READONLY : SQLITE_OPEN_READWRITE, null);
        if (result == SQLITE_OK)
            return;
        var failure = Failure(result);
        handle.Dispose();
        throw failure;
    }

    /// SQLite opens a write-protected file without complaint and refuses the first write.
    public bool IsReadOnly => sqlite3_db_readonly(handle, "main") == 1;

    /// Some failures end a transaction on their own, so ask instead of remembering.
    public bool InTransaction => sqlite3_get_autocommit(handle) == 0;

    public int LastInsertedId => (int)sqlite3_last_insert_rowid(handle);

    public Statement Prepare(string sql)
    {
        if (statements.TryGetValue(sql, out var statement))
            return statement;
        var result = sqlite3_prepare_v2(handle, sql, out var prepared);
        if (result != SQLITE_OK)
            throw Failure(result);
        return statements[sql] = new Statement(this, prepared);
    }

    public void Run(string sql) => Prepare(sql).Run();

    /// The file as it is, without opening it once more: on Linux and macOS whoever closes it a second time gives up the lock,
    /// and another game could play on the same save.
    public byte[] ReadWhole()
    {
        var image = sqlite3_serialize(handle, "main", out var length, 0);
        if (image == 0)
            throw Failure(SQLITE_CORRUPT);
        try
        {
            var bytes = new byte[length];
            Marshal.Copy(image, bytes, 0, bytes.Length);
            return bytes;
        }
        finally
        {
            sqlite3_free(image);
        }
    }

    public bool HasTable(string name) => Prepare("select count(*) from sqlite_master where type = 'table' and name = ?").Bind(name).Number() > 0;

    /// Reads all of it.
    public void CheckPages()
    {
        var check = Prepare("pragma quick_check(1)");
        var answer = check.Step() ? check.Text(0) : null;
        check.Run();
        if (answer != "ok")
            throw Damage(answer ?? "no answer");
    }

    public StorageException Damage(string what) => new(path, SQLITE_CORRUPT, what);

    public StorageException Failure(int code) => new(path, code, sqlite3_errmsg(handle).utf8_to_string());

    public void Dispose()
    {
        foreach (var statement in statements.Values)
            statement.Dispose();
        statements.Clear();
        handle.Dispose();
    }
}
