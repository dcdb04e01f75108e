using static SQLitePCL.raw;

namespace Cloudlift.Game.Saves;

/// What went wrong with the save database, and what the player can do about it.
public sealed class StorageException : Exception
{
    const int MainCode = 0xff;

    readonly int code;

    public StorageException(string message, Exception? cause = null) : base(message, cause) { }

    internal StorageException(string path, int code, string detail) : base($"The save {path} {Explain(code)} ({detail})") =>
        this.code = code & MainCode;

    /// The file holds no database, or one with broken pages.
    public bool IsDamage => code is SQLITE_NOTADB or SQLITE_CORRUPT;

    /// A statement makes no sense for this file.
    public bool IsRefusal => code == SQLITE_ERROR;

    public bool IsDiskFull => code == SQLITE_FULL;

    /// Another program has it open: a second copy of the game, as a rule.
    public bool IsInUse => code is SQLITE_BUSY or SQLITE_LOCKED;

    static string Explain(int code) => (code & MainCode) switch
    {
        SQLITE_BUSY or SQLITE_LOCKED => "is in use by another program; close that one first",
        SQLITE_READONLY or SQLITE_PERM or SQLITE_AUTH or SQLITE_CANTOPEN => "can't be written; check the rights of the file and of its folder",
        SQLITE_FULL => "doesn't fit on the disk; make some room",
        SQLITE_IOERR => "can't be read or written; check the disk",
        SQLITE_NOTADB or SQLITE_CORRUPT => "is damaged",
        _ => "refused a statement",
    };
}
