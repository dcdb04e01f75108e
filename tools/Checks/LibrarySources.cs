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
    public const string FolderName = "library";

    static readonly JsonDocumentOptions Lenient = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// The document, without comments and blanks. Each file that is no table is reported with its line; the first ends it all when nobody listens.
    public static byte[] Join(Folder content, Action<LibraryMistake>? report = null)
    {
        using var document = new MemoryStream();
        using (var writer = new Utf8JsonWriter(document, new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping }))
        {
            writer.WriteStartObject();
            foreach (var path in Directory.EnumerateFiles(content.Resolve(FolderName), "*.json").Order(StringComparer.Ordinal))
                try
                {
                    var name = Path.GetFileNameWithoutExtension(path);
                    using var table = Parse(path);
                    if (table.RootElement is { ValueKind: JsonValueKind.Object } root && root.TryGetProperty("records", out var records))
                        WriteRecords(writer, name, records, root);
                    else
                    {
                        writer.WritePropertyName(name);
                        table.WriteTo(writer);
                    }
                }
                catch (LibraryException failure) when (report != null)
                {
                    report(new(failure.Table, failure.Record, "", failure.Reason));
                    if (writer.CurrentDepth > 1)
                        return []; // cut off in the middle of a table
                }
            writer.WriteEndObject();
        }
        return document.ToArray();
    }

    /// The tables, to be asked.
    public static LibraryImpl Read(Folder content)
    {
        var library = new LibraryImpl();
        library.LoadLibrary(Join(content));
        return library;
    }

    static void WriteRecords(Utf8JsonWriter writer, string table, JsonElement records, JsonElement whole)
    {
        if (!whole.TryGetProperty("default", out var usual) || usual.ValueKind != JsonValueKind.Object)
            throw new LibraryException(table, "", "beside \"records\" there must be a \"default\" object with what records may leave out");
        if (records.ValueKind != JsonValueKind.Array)
            throw new LibraryException(table, "", "\"records\" must be a list");
        writer.WriteStartArray(table);
        foreach (var (index, record) in records.EnumerateArray().Index())
        {
            if (record.ValueKind != JsonValueKind.Object)
                throw new LibraryException(table, $"record {index + 1}", "an object is expected");
            writer.WriteStartObject();
            foreach (var member in record.EnumerateObject())
                member.WriteTo(writer);
            foreach (var member in usual.EnumerateObject())
                if (!record.TryGetProperty(member.Name, out _))
                    member.WriteTo(writer);
            writer.WriteEndObject();
        }
        writer.WriteEndArray();
    }

    static JsonDocument Parse(string path)
    {
        try
        {
            return JsonDocument.Parse(File.ReadAllText(path), Lenient);
        }
        catch (JsonException failure)
        {
            throw new LibraryException(Path.GetFileNameWithoutExtension(path), $"line {failure.LineNumber + 1}", failure.Message, failure);
        }
    }
}
