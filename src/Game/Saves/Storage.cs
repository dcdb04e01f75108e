using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

/// The save database: the player's whole state in one SQLite file.
///
/// Storages mirror its tables in memory and mark themselves when the mirror changes. Marked storages are
/// written once a frame, by difference, in one SQLite transaction. While a source tag is open nothing is
/// written: all that changed since, and the server commands that belong to it, become durable together
/// when the last tag closes. What can't be written stays marked and is tried again in the next frame.
///
/// Belongs to the main thread.
public sealed partial class Storage : IDisposable
{
    readonly SaveFile file;
    readonly List<int> tags = []; // in the order opened; a tag may stand more than once
    readonly List<BaseModelStorage> models = []; // in the order registered, which is the order of writing
    readonly List<(Command Row, string Text, bool IsNew)> commands = []; // added or told anew under an open tag, written with it

    Database? connection;
    bool needSave;

    /// Opens the save below the data folder. Without one, the empty save that comes with the program is copied first.
    public Storage(Folder data, Folder program)
    {
        file = new SaveFile(data, program);
        Open();
    }

    /// Why the last write failed, in words for the player; none while all is well.
    public string? Trouble { get; private set; }
    public bool IsDiskFull { get; private set; }

    /// What became of the save, for the player to know.
    public SaveNews News => file.News;

    /// Something isn't durable yet: a tag is open, or the last write failed. The outbox waits for it.
    public bool IsTransaction => tags.Count > 0 || Trouble != null;

    /// What the running transaction has changed in the tables' mirrors, to take it back when it fails.
    public UndoLog Undo { get; } = new();

    /// Counts the restores. Who holds an older number speaks for a state that is gone.
    internal int Generation { get; private set; }

    public void Open() => connection ??= file.Open();

    /// Closes the file without writing what is pending (see ChangeSaver) and forgets storages and tags.
    /// The storage can be opened again.
    public void Finish()
    {
        if (needSave && connection != null)
            Log.Warning(tags.Count == 0
                ? "[DB] Closed before the last changes were saved"
                : $"[DB] Closed in the middle of a {(tags.Contains(TransactionSource.ActionContainer) ? "scene" : "transaction")}: nothing since its beginning is saved");
        Forget();
        if (connection is null)
            return;
        Rollback(); // half a scene is no save, and no copy of one
        if (LookAfterFile() is { } failure)
            Log.Error($"[DB] The save was deleted and can't be written anew: {failure.Message}");
        file.KeepCopy(connection);
        connection.Dispose();
        connection = null;
        file.Reserve.Keep();
    }

    public void Dispose() => Finish();

    /// Now and then: a folder can vanish also while nobody does anything, and then the game be killed.
    /// The reason when it can't be written anew; the next change tries again and tells the player.
    internal Exception? LookAfterFile()
    {
        try
        {
            if (connection is { InTransaction: false } && file.IsGone)
                connection = file.WriteAnew(connection);
            return null;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or StorageException)
        {
            return failure;
        }
    }

    /// Opens a tag. Until it and all others are closed nothing is written: whoever opens one must close it, also on failure.
    public void StartTransaction(int source)
    {
        if (tags.Count == 0)
            Save(); // earlier changes don't wait for this transaction, which may take minutes
        tags.Add(source);
        if (!needSave)
            StorageLog("[DB] Transaction Start");
    }

    /// Closes a tag once; the last one writes everything.
    public void CloseTransaction(int source)
    {
        tags.Remove(source);
        if (tags.Count > 0)
            return;
        StorageLog("[DB] Transaction Close");
        Commit();
        StorageLog("[DB]  Finish");
    }

    /// Once a frame: writes what changed outside transactions.
    public void Save()
    {
        if (needSave && tags.Count == 0 && connection != null)
            Commit();
    }

    /// Replaces tables beneath the running model, all or nothing. Afterwards the storages that were loaded
    /// before write nothing any more, and their pending changes are dropped: the model must be built anew.
    /// When the rewriting fails everything is as before, and the failure goes to the caller.
    public void Restore(Action rewrite)
    {
        StartTransaction(TransactionSource.Restore);
        try
        {
            BeginTransaction();
            rewrite();
            Connection.Run("commit");
            Forget();
        }
        catch
        {
            Rollback();
            throw;
        }
        finally
        {
            CloseTransaction(TransactionSource.Restore);
        }
    }

    /// Comes before the model is built anew from the same save, and before the outbox is: closes what a scene
    /// that was cut off left open, writes everything, and lets go of the storages loaded until now.
    public void ReleaseModel()
    {
        tags.Clear();
        Commit();
        if (Trouble != null)
            throw new StorageException($"The old state isn't saved yet, so none can be read: {Trouble}");
        Forget();
    }

    internal void RegisterStorage(BaseModelStorage model)
    {
        if (!models.Contains(model))
            models.Add(model);
    }

    internal void Changed() => needSave = true;

    /// Writes one storage at once. Inside a transaction it stays marked until the whole is durable.
    internal bool WriteNow(BaseModelStorage model)
    {
        if (!models.Contains(model))
        {
            model.hasChanges = false; // of a state that is gone
            return true;
        }
        if (tags.Count == 0)
        {
            Commit();
            return !model.hasChanges;
        }
        ReadTablesAnew(); // SQLite may take the whole transaction back when this fails
        BeginTransaction();
        Write(model);
        return true;
    }

    /// The row gets its id when it is written.
    internal void WriteCommand(Command row, string text, bool isNew)
    {
        commands.Add((row, text, isNew));
        Undo.Add(() => commands.RemoveAt(commands.Count - 1));
        Changed();
        if (tags.Count == 0)
            Commit();
    }

    void Commit()
    {
        StorageLog("[DB] Commit");
        if (!needSave && !Connection.InTransaction)
            return;
        try
        {
            try
            {
                WriteAll();
            }
            catch (StorageException failure) when (failure.IsDiskFull)
            {
                Rollback();
                file.Reserve.Use(Connection);
                WriteAll();
            }
            if (file.IsGone)
                connection = file.WriteAnew(Connection);
        }
        catch (Exception failure)
        {
            Rollback();
            if (Trouble != failure.Message) // said once, not in every frame
                Log.Error($"[DB] Nothing was saved, the changes are kept and tried again: {failure.Message}");
            (Trouble, IsDiskFull) = (failure.Message, failure is StorageException { IsDiskFull: true });
            needSave = true;
            return;
        }
        if (Trouble != null)
            StorageLog("[DB] Saving works again");
        Settle();
    }

    void WriteAll()
    {
        BeginTransaction();
        foreach (var model in models)
            if (model.hasChanges)
                Write(model);
        foreach (var (row, text, isNew) in commands)
            ServerCommandsStorage.Write(this, row, text, isNew);
        Connection.Run("commit");
    }

    void Write(BaseModelStorage model)
    {
        model.Commit();
        foreach (var other in models) // single numbers have several owners
            if (other != model && other.GetTableType == model.GetTableType)
                other.knowsTable = false;
    }

    /// Rows were written, or taken back, past their storages.
    void ReadTablesAnew()
    {
        foreach (var model in models)
            model.knowsTable = false;
    }

    void BeginTransaction()
    {
        if (!Connection.InTransaction)
            Connection.Run("begin");
    }

    void Rollback()
    {
        if (Connection.InTransaction)
            Connection.Run("rollback");
        ReadTablesAnew();
    }

    /// Nothing waits any more.
    void Settle()
    {
        foreach (var model in models)
            model.hasChanges = false;
        commands.Clear();
        needSave = false;
        Trouble = null;
    }

    void Forget()
    {
        Settle();
        models.Clear();
        tags.Clear();
        Undo.Forget();
        Generation++;
    }

    public void StorageLog(string message) => Log.Info(message);
}
