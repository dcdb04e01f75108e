namespace Cloudlift.Game.Saves;

/// Keeps a table in memory for the player model. The model reads and changes only this mirror;
/// the save database has the differences written back when it is time.
public abstract class BaseModelStorage(Storage storage)
{
    protected readonly Storage storage = storage;

    /// The mirror may differ from the table.
    internal bool hasChanges;

    /// Nobody else has touched the table since this storage last read or wrote it, so it needn't be read again.
    internal bool knowsTable;

    /// The row class of the table; none before the first Fill.
    public Type? GetTableType { get; protected set; }

    /// Loads the table, afresh at every call, and from then on has changes written back.
    public abstract void Fill();

    /// Writes what differs between mirror and table.
    protected internal abstract void Commit();

    /// Writes now instead of at the end of the frame. Inside a transaction it still counts only with the whole.
    /// False when that failed; then it is tried again with the rest.
    public bool Flush() => !hasChanges || storage.WriteNow(this);

    protected void Changed()
    {
        if (hasChanges)
            return;
        hasChanges = true;
        storage.Changed();
    }
}
