using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

/// Whole saves as text: one insert a line, for each row of the tables that the model has loaded.
///
///     insert into Item ( id, amount ) values(3, 250);
public sealed partial class Storage
{
    const int ShortestStatement = 10;

    public string GetDataAsDump()
    {
        Save();
        var tables = new List<TableMap>();
        foreach (var model in models)
            if (SaveTables.FindSaved(model.GetTableType?.Name) is not { } table)
                Log.Error($"Table {model.GetTableType?.Name ?? model.GetType().Name} has not saved");
            else if (!tables.Contains(table))
                tables.Add(table);
        tables.Add(TableMap<PuzzlePart>.Instance); // its storage is registered for the puzzles
        return Dump(tables);
    }

    /// The same of all tables, whether the model has loaded them or not.
    public string GetWholeDump()
    {
        Save();
        return Dump(SaveTables.All.Where(table => table.IsSaved));
    }

    string Dump(IEnumerable<TableMap> tables)
    {
        var text = new StringBuilder();
        foreach (var table in tables)
            foreach (var values in table.Dump(Connection))
                text.Append($"insert into {table.Name} ( {string.Join(", ", table.Columns)} ) values({values});\r\n");
        return text.ToString();
    }

    /// Fills the tables from such a text, all or nothing. The whole text is checked first; anything but
    /// inserts into the known tables is refused. Like every restore it asks for the model to be built anew.
    public void ExecuteDump(string dump)
    {
        var inserts = Parse(dump);
        Restore(() =>
        {
            foreach (var (query, values) in inserts)
            {
                StorageLog($"[DB query] {query} {string.Join(", ", values)}");
                RunQuery(query, values);
            }
        });
    }

    static List<(string Query, object?[] Values)> Parse(string dump)
    {
        var inserts = new List<(string, object?[])>();
        for (var at = 0; at < dump.Length;)
        {
            var match = InsertStatement().Match(dump, at);
            if (match.Success)
            {
                inserts.Add(ToInsert(match) ?? throw Refusal(dump, at));
                at += match.Length;
                continue;
            }
            var end = dump.IndexOf(';', at);
            if ((end < 0 ? dump.Length : end) - at >= ShortestStatement)
                throw Refusal(dump, at);
            at = end < 0 ? dump.Length : end + 1; // an empty line
        }
        return inserts;
    }

    static (string, object?[])? ToInsert(Match match)
    {
        var names = match.Groups["column"].Captures;
        var values = match.Groups["value"].Captures;
        if (SaveTables.FindSaved(match.Groups["table"].Value) is not { } table || names.Count != values.Count)
            return null;
        var columns = names.Select(name => Array.Find(table.Columns, column => column.Equals(name.Value, StringComparison.OrdinalIgnoreCase))).ToArray();
        return columns.Contains(null)
            ? null
            : ($"insert into {table.Name} ({string.Join(", ", columns)}) values ({string.Join(", ", columns.Select(_ => "?"))})",
               [.. values.Select(value => ToValue(value.Value))]);
    }

    static object? ToValue(string literal) =>
        literal[0] == '\'' ? SqlText.Unquote(literal)
        : literal.Equals("null", StringComparison.OrdinalIgnoreCase) ? null
        : long.TryParse(literal, CultureInfo.InvariantCulture, out var whole) ? whole
        : double.Parse(literal, CultureInfo.InvariantCulture);

    static StorageException Refusal(string dump, int at)
    {
        var line = dump.AsSpan(0, at).Count('\n') + 1;
        var start = dump[at..Math.Min(dump.Length, at + 80)].Trim();
        return new($"The save text can't be used and nothing was changed: only inserts into the save's own tables are allowed, not (line {line}): {start}");
    }

    [GeneratedRegex("""
        \G\s* insert \s+ into \s+ "?(?<table>\w+)"? \s*
        \( \s* "?(?<column>\w+)"? (?: \s*,\s* "?(?<column>\w+)"? )* \s* \) \s* values \s*
        \( \s* (?<value> '(?>[^']|'')*' | null | [-+]?\d+(?:\.\d+)?(?:e[-+]?\d+)? ) (?: \s*,\s* (?<value> '(?>[^']|'')*' | null | [-+]?\d+(?:\.\d+)?(?:e[-+]?\d+)? ) )* \s* \) \s* ;
        """, RegexOptions.IgnoreCase | RegexOptions.IgnorePatternWhitespace | RegexOptions.CultureInvariant)]
    private static partial Regex InsertStatement();
}
