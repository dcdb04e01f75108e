using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;
using Cloudlift.Engine.Assets;
using Cloudlift.Game.Library;

namespace Cloudlift.Checks;

/// Finds the line of a table where a mistake stands: the game knows its records by their names only.
static partial class TableLines
{
    public static Mistake Find(Folder content, LibraryMistake mistake) => Place(content, mistake) with { IsNote = mistake.IsNote };

    static Mistake Place(Folder content, LibraryMistake mistake)
    {
        var file = $"{LibrarySources.FolderName}/{mistake.Table}.json";
        var reason = string.Join(", ", new[] { mistake.Record, mistake.Field }.Where(part => part.Length > 0)) is { Length: > 0 } about ? $"{about}: {mistake.Reason}" : mistake.Reason;
        if (!content.Exists(file))
            return new(file, 0, 0, reason);
        if (LineNumber().Match(mistake.Record) is { Success: true } line)
            return new(file, int.Parse(line.Groups[1].Value), int.Parse(line.Groups[2].Value), mistake.Reason);

        var text = content.Read(file);
        var (_, from, to) = Records(text).FindLast(record => record.Name == mistake.Record) is { To: > 0 } found ? found : ("", 0, text.Length);
        // As deep in the record as the mistake leads: a field, or an action's name, and what is within.
        var at = from;
        foreach (var name in mistake.Field.Split('.', '[', StringSplitOptions.RemoveEmptyEntries))
            at += Math.Max(text.AsSpan(at..to).IndexOf(Encoding.UTF8.GetBytes($"\"{name.TrimEnd(']')}\"")), 0);
        return at == 0 ? new(file, 0, 0, reason) : new(file, text.AsSpan(0, at).Count((byte)'\n') + 1, at - text.AsSpan(0, at).LastIndexOf((byte)'\n'), reason);
    }

    /// Called as the game's loader calls them.
    static List<(string Name, int From, int To)> Records(byte[] text)
    {
        var records = new List<(string Name, int From, int To)>();
        var bom = text.AsSpan().StartsWith(Encoding.UTF8.Preamble) ? 3 : 0;
        var reader = new Utf8JsonReader(text.AsSpan(bom), new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        var (depth, isRecords) = (-1, false);
        try
        {
            while (reader.Read())
                if (reader.TokenType == JsonTokenType.StartArray && depth < 0 && (reader.CurrentDepth == 0 || isRecords))
                    depth = reader.CurrentDepth + 1;
                else if (reader.TokenType == JsonTokenType.EndArray && reader.CurrentDepth == depth - 1)
                    break;
                else if (reader.CurrentDepth == depth)
                {
                    var from = (int)reader.TokenStartIndex + bom;
                    using var record = JsonDocument.ParseValue(ref reader);
                    records.Add((RecordName.Of(record.RootElement, records.Count), from, (int)reader.BytesConsumed + bom));
                }
                else
                    isRecords = reader.TokenType == JsonTokenType.PropertyName && reader.ValueTextEquals("records");
        }
        catch (JsonException) { } // told with its own line
        return records;
    }

    [GeneratedRegex(@"^line (\d+), column (\d+)$")]
    private static partial Regex LineNumber();
}
