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
    readonly Dictionary<string, ReadOnlyMemory<byte>> tables = [];
    readonly JsonTree tree = new(words: 1024);

    public DesignDocument(ReadOnlyMemory<byte> text, Action<LibraryMistake>? report = null)
    {
        this.report = report;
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

    public IEnumerable<string> Tables => tables.Keys;

    /// A table that is one object instead of a list; absent when the document lacks it.
    public void Whole(string table, Action<Json> read)
    {
        this.read.Add(table);
        if (tables.TryGetValue(table, out var text))
            ReadRecord(table, text, -1, read);
        else
            read(default);
    }

    /// Hands out each record of a table. Whatever goes wrong with one leaves as an error that names it.
    public void EachRecord(string table, Action<Json> read)
    {
        this.read.Add(table);
        if (!tables.TryGetValue(table, out var text) || text.Span.SequenceEqual("null"u8))
            return;
        var scanner = new JsonScanner(text.Span);
        if (scanner.Peek() != '[')
            throw new LibraryException(table, "", "a list of records is expected");
        var index = 0;
        for (var more = scanner.Enter(']'); more; more = scanner.More(']'))
            scanner.Skip(ReadRecord(table, text[scanner.Position..], index++, read));
    }

    static ReadOnlyMemory<byte> Take(ReadOnlyMemory<byte> text, ref JsonScanner scanner)
    {
        scanner.Peek();
        var start = scanner.Position;
        scanner.SkipValue();
        return text[start..scanner.Position];
    }

    /// Reads the record at the start of the text, and says how long it is.
    int ReadRecord(string table, ReadOnlyMemory<byte> text, int index, Action<Json> read)
    {
        var record = default(Json);
        try
        {
            var length = tree.Parse(text);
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
        var place = new ReadPlace(null, "");
        read(new Json(tree, 0, place));
        var record = new Json(tree, 0, null);
        foreach (var (field, reason) in place.Mistakes(record))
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
