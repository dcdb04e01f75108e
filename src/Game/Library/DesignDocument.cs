using System.Text;

namespace Cloudlift.Game.Library;

/// The text of a design document: an object with a list of records for each table.
/// Records are parsed one after the other, so even a large document needs little memory beside its tables;
/// a record's values are gone once it has been read.
sealed class DesignDocument
{
    /// Hears of everything that the readers ignore or read in another way than it is written; none while playing.
    readonly Action<LibraryMistake>? report;
    readonly HashSet<string> read = [];
    readonly ReadOnlyMemory<byte> text;

    // Where each table's value begins.
    readonly Dictionary<string, int> tables = [];
    readonly JsonTree tree = new(words: 1024);

    public DesignDocument(ReadOnlyMemory<byte> text, Action<LibraryMistake>? report = null)
    {
        // Some editors, and servers, begin with a mark of the order of bytes.
        if (text.Span.StartsWith(Encoding.UTF8.Preamble))
            text = text[Encoding.UTF8.Preamble.Length..];
        (this.text, this.report) = (text, report);
        var scanner = new JsonScanner(text.Span);
        try
        {
            if (scanner.Peek() != '{')
                throw scanner.Mistake("an object with a list of records for each table is expected");
            for (var more = scanner.Enter('}'); more; more = scanner.More('}'))
            {
                scanner.Peek();
                var name = scanner.Position;
                scanner.SkipText();
                var table = Encoding.UTF8.GetString(text.Span[(name + 1)..(scanner.Position - 1)]);
                scanner.Take(':');
                scanner.Peek();
                tables[table] = scanner.Position;
                scanner.SkipValue();
            }
            scanner.RequireEnd();
        }
        catch (FormatException failure)
        {
            throw new LibraryException("(document)", "", failure.Message, failure);
        }
    }

    public IEnumerable<string> Tables => tables.Keys;

    /// A table that is one object instead of a list; absent when the document lacks it.
    public void Whole(string table, Action<Json> read)
    {
        this.read.Add(table);
        if (tables.TryGetValue(table, out var start))
            ReadRecord(table, start, -1, read);
        else
            read(default);
    }

    /// Hands out each record of a table. Whatever goes wrong with one leaves as an error that names it.
    public void EachRecord(string table, Action<Json> read)
    {
        this.read.Add(table);
        if (!tables.TryGetValue(table, out var start) || text.Span[start..].StartsWith("null"u8))
            return;
        var scanner = new JsonScanner(text.Span);
        scanner.Skip(start);
        if (scanner.Peek() != '[')
            throw new LibraryException(table, "", "a list of records is expected");
        var index = 0;
        try
        {
            for (var more = scanner.Enter(']'); more; more = scanner.More(']'))
                scanner.Skip(ReadRecord(table, scanner.Position, index++, read));
        }
        catch (FormatException failure)
        {
            throw new LibraryException(table, $"record {index + 1}", failure.Message, failure);
        }
    }

    /// Reads the record that starts there, and says how long it is.
    int ReadRecord(string table, int start, int index, Action<Json> read)
    {
        var record = default(Json);
        try
        {
            var length = tree.Parse(text[start..]);
            record = new Json(tree, 0, null);
            record.RequireObject();
            if (report == null)
                read(record);
            else
                ReadAndReport(table, index, read);
            return length;
        }
        catch (Exception failure)
        {
            throw new LibraryException(table, NameOf(record, index), failure.Message, failure);
        }
    }

    void ReadAndReport(string table, int index, Action<Json> read)
    {
        var record = new Json(tree, 0, null);
        foreach (var (field, reason) in record.MistakesFor(read))
            report!(new(table, NameOf(record, index), field, reason));
    }

    static string NameOf(Json record, int index) => index < 0 ? "" : RecordName.Of(record, index);

    /// After everything was read: tables that nobody asked for.
    public void NameUnreadTables()
    {
        foreach (var table in tables.Keys.Except(read))
            report?.Invoke(new(table, "", "", "the game knows no such table"));
    }
}
