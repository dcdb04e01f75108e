using System.Text;

namespace Cloudlift.Game.Library;

/// The text of a design document: an object with a list of records for each table.
/// Records are parsed one after the other, so even a large document needs little memory beside its tables.
sealed class DesignDocument
{
    readonly Dictionary<string, ReadOnlyMemory<byte>> tables = [];
    readonly JsonTree tree = new(words: 1024);

    public DesignDocument(ReadOnlyMemory<byte> text)
    {
        var scanner = new JsonScanner(text.Span);
        try
        {
            if (scanner.Peek() != '{')
                throw scanner.Mistake("an object with a list of records for each table is expected");
            for (var more = scanner.Enter('}'); more; more = scanner.More('}'))
            {
                var name = Take(text, ref scanner);
                scanner.Take(':');
                tables[Encoding.UTF8.GetString(name.Span).Trim('"')] = Take(text, ref scanner);
            }
            scanner.RequireEnd();
        }
        catch (FormatException failure)
        {
            throw new LibraryException("(document)", "", failure.Message, failure);
        }
    }

    /// A table that is one object instead of a list; absent when the document lacks it.
    public void Whole(string table, Action<Json> read)
    {
        if (tables.TryGetValue(table, out var text))
            ReadRecord(table, text, -1, read);
        else
            read(default);
    }

    /// Hands out each record of a table. Whatever goes wrong with one leaves as an error that names it.
    public void EachRecord(string table, Action<Json> read)
    {
        if (!tables.TryGetValue(table, out var text) || text.Span.SequenceEqual("null"u8))
            return;
        var scanner = new JsonScanner(text.Span);
        if (scanner.Peek() != '[')
            throw new LibraryException(table, "", "a list of records is expected");
        var index = 0;
        for (var more = scanner.Enter(']'); more; more = scanner.More(']'))
            ReadRecord(table, Take(text, ref scanner), index++, read);
    }

    static ReadOnlyMemory<byte> Take(ReadOnlyMemory<byte> text, ref JsonScanner scanner)
    {
        scanner.Peek();
        var start = scanner.Position;
        scanner.SkipValue();
        return text[start..scanner.Position];
    }

    void ReadRecord(string table, ReadOnlyMemory<byte> text, int index, Action<Json> read)
    {
        var record = default(Json);
        try
        {
            tree.Parse(text);
            record = new Json(tree, 0, null);
            record.RequireObject();
            read(record);
        }
        catch (Exception failure)
        {
            throw new LibraryException(table, index < 0 ? "" : RecordName.Of(record, index), failure.Message, failure);
        }
    }
}
