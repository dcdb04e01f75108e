using System.Text;

namespace Cloudlift.Game.Library;

/// The text of a design document: an object with a list of records for each table.
/// Records are parsed one after the other, so even a large document needs little memory beside its tables;
/// a record's values are gone once it has been read.
sealed class DesignDocument
{
    /// Hears of everything that the readers ignore or read in another way than it is written; none while playing.
    readonly Action<LibraryMistake>? report;
    readonly bool tellsUnread;
    readonly HashSet<string> read = [], broken = [];
    readonly ReadOnlyMemory<byte> text;

    // Where each table's value begins.
    readonly Dictionary<string, int> tables = [];
    readonly JsonTree tree = new(words: 1024);

    /// Whoever reads only some of the fields doesn't tell which ones were never asked for.
    public DesignDocument(ReadOnlyMemory<byte> text, Action<LibraryMistake>? report = null, bool tellsUnread = true)
    {
        // Some editors, and servers, begin with a mark of the order of bytes.
        if (text.Span.StartsWith(Encoding.UTF8.Preamble))
            text = text[Encoding.UTF8.Preamble.Length..];
        (this.text, this.report, this.tellsUnread) = (text, report, tellsUnread);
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

    /// Tables that lack a record, because it could not be read. Only while somebody listens: else the first one ends it all.
    public IReadOnlyCollection<string> BrokenTables => broken;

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
        {
            Fail(new(table, "", "a list of records is expected"));
            return;
        }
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
        var (record, length) = (default(Json), 0);
        try
        {
            length = tree.Parse(text[start..]);
            record = new Json(tree, 0, null);
            record.RequireObject();
            if (report == null || !tellsUnread)
                read(record);
            else
                foreach (var (field, reason) in record.MistakesFor(read))
                    report(new(table, NameOf(record, index), field, reason));
        }
        catch (Exception failure)
        {
            Fail(new(table, NameOf(record, index), failure.Message, failure), isText: length == 0);
        }
        return length;
    }

    /// The rest of the document still has something to say, unless its text ends here.
    void Fail(LibraryException failure, bool isText = false)
    {
        if (report == null || isText)
            throw failure;
        broken.Add(failure.Table);
        report(new(failure.Table, failure.Record, "", failure.Reason));
    }

    static string NameOf(Json record, int index) => index < 0 ? "" : RecordName.Of(record, index);

    /// After everything was read: tables that nobody asked for.
    public void NameUnreadTables()
    {
        foreach (var table in tables.Keys.Except(read))
            report?.Invoke(new(table, "", "", "the game knows no such table"));
    }
}
