namespace Cloudlift.Game.Library;

/// A design document that can't be read: which table, which record, and why.
public sealed class LibraryException(string table, string record, string reason, Exception? cause = null)
    : Exception($"Design table \"{table}\"{(record.Length > 0 ? ", " + record : "")}: {reason}", cause)
{
    public string Table { get; } = table;

    /// The record by its ids, such as "id 12" or "itemId 4, order 1"; empty when the whole table is meant.
    public string Record { get; } = record;

    public string Reason { get; } = reason;
}
