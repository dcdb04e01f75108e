using System.IO.Compression;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using static SQLitePCL.raw;

namespace Cloudlift.Game.Saves;

/// Finds the file of the save database, or makes it. A damaged one is set aside, and the last good copy opened instead.
sealed class SaveFile(Folder data, Folder program)
{
    internal const string DatabaseName = "DataStorage.bytes.db";
    internal const string CopyName = "saves/DataStorage.copy.gz";

    readonly string path = data.Resolve("saves/" + DatabaseName), logPath = data.Resolve("saves/" + DatabaseName + "-wal");

    readonly EmptySave emptySave = new(program);

    public DiskReserve Reserve { get; } = new(data);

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
        if (!Reserve.Keep())
            DiskReserve.TakeLittleRoom(database);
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
            Reserve.GiveUp(); // there may be no room for it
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
            throw database.Damage("it isn't what the game has left there");
    }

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
            database.CheckPages();
            CheckNothingTurned(database);
            if (database.IsReadOnly) // now that it was read: the file's own head forbids it
                throw database.Damage("it says that nobody may write it");
            emptySave.CheckDeclarations(database);
            database.Run("begin immediate");
            emptySave.AddNewTables(database);
            database.Run("commit");
            return database;
        }
        catch
        {
            database.Dispose();
            throw;
        }
    }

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
        new($"No save can be made at {path}: {failure.Message.TrimEnd('.', ' ')}. Check the folder’s rights and the room on its disk, or choose another folder with --data DIR.", failure);

    void CopySeed()
    {
        var seed = emptySave.Read();
        Put(seed);
        Log.Info($"store path {path} readed data {seed.Length} bytes");
        Log.Info("Database written");
    }

    /// Left behind by a save that was deleted by hand: SQLite would play them into the new file.
    internal static void DropLogs(string path)
    {
        File.Delete(path + "-wal");
        File.Delete(path + "-journal");
    }

    void Put(byte[] save)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            DropLogs(path);
            data.Write("saves/" + DatabaseName, save);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            throw NoSaveHere(failure);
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
