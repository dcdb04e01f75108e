using System.Text.Encodings.Web;
using System.Text.Json;
using Cloudlift.Engine.Assets;
using Cloudlift.Game.Library;

namespace Cloudlift.Checks;

/// The design tables as designers write them: one JSON file a table in content/library, with comments.
/// The game reads them joined into one document.
/// A table is a list of records, or {"default": {...}, "records": [...]}: what a record leaves out is taken from the default.
public static class LibrarySources
{
    public const string FolderName = "library", Joined = "lib/lib.json";

    static readonly JsonDocumentOptions Lenient = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };
    static readonly JsonWriterOptions Plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// The document, without comments and blanks. What is no table leaves as a LibraryException that names its line.
    public static byte[] Join(Folder content) => Join(ReadTables(content, failure => throw failure));

    /// The tables, to be asked.
    public static LibraryImpl Read(Folder content)
    {
        var library = new LibraryImpl();
        library.LoadLibrary(Join(content));
        return library;
    }

    /// Each file that is a table, by its name. The others are reported.
    internal static SortedDictionary<string, byte[]> ReadTables(Folder content, Action<LibraryException> report)
    {
        var tables = new SortedDictionary<string, byte[]>(StringComparer.Ordinal);
        foreach (var path in Directory.EnumerateFiles(content.Resolve(FolderName), "*.json").Order(StringComparer.Ordinal))
            try { tables[Path.GetFileNameWithoutExtension(path)] = ReadTable(path); }
            catch (LibraryException failure) { report(failure); }
        return tables;
    }

    /// The tables of the last build; none when there was no build.
    internal static Dictionary<string, byte[]> ReadJoined(Folder content)
    {
        try
        {
            using var document = JsonDocument.Parse(content.Read(Joined));
            return document.RootElement.EnumerateObject().ToDictionary(table => table.Name, table => Write(table.Value.WriteTo));
        }
        catch (Exception failure) when (failure is IOException or JsonException) { return []; }
    }

    internal static byte[] Join(IEnumerable<KeyValuePair<string, byte[]>> tables) => Write(writer =>
    {
        writer.WriteStartObject();
        foreach (var (name, table) in tables)
        {
            writer.WritePropertyName(name);
            writer.WriteRawValue(table);
        }
        writer.WriteEndObject();
    });

    static byte[] Write(Action<Utf8JsonWriter> write)
    {
        using var text = new MemoryStream();
        using (var writer = new Utf8JsonWriter(text, Plain))
            write(writer);
        return text.ToArray();
    }

    static byte[] ReadTable(string path)
    {
        var (name, text) = (Path.GetFileNameWithoutExtension(path), File.ReadAllText(path));
        try
        {
            using var table = JsonDocument.Parse(text, Lenient);
            return Write(table.RootElement is { ValueKind: JsonValueKind.Object } root && root.TryGetProperty("records", out var records)
                ? writer => WriteRecords(writer, name, records, root)
                : table.WriteTo);
        }
        catch (JsonException failure)
        {
            throw new LibraryException(name, $"line {failure.LineNumber + 1}, column {failure.BytePositionInLine + 1}", JsonFile.ReasonOf(failure, text), failure);
        }
    }

    static void WriteRecords(Utf8JsonWriter writer, string table, JsonElement records, JsonElement whole)
    {
        if (!whole.TryGetProperty("default", out var usual) || usual.ValueKind != JsonValueKind.Object)
            throw new LibraryException(table, "", "beside \"records\" there must be a \"default\" object with what records may leave out");
        if (records.ValueKind != JsonValueKind.Array)
            throw new LibraryException(table, "", "\"records\" must be a list");
        writer.WriteStartArray();
        foreach (var record in records.EnumerateArray())
            if (record.ValueKind != JsonValueKind.Object)
                record.WriteTo(writer); // whoever reads the table says what is wrong with it
            else
                WriteRecord(writer, record, usual);
        writer.WriteEndArray();
    }

    static void WriteRecord(Utf8JsonWriter writer, JsonElement record, JsonElement usual)
    {
        writer.WriteStartObject();
        foreach (var member in record.EnumerateObject())
            member.WriteTo(writer);
        foreach (var member in usual.EnumerateObject())
            if (!record.TryGetProperty(member.Name, out _))
                member.WriteTo(writer);
        writer.WriteEndObject();
    }
}
