namespace Cloudlift.Game;

/// Reads a translation: lines of an identifier, a comma and a text. A text in double quotes may span lines, and
/// two double quotes in it stay two. Blanks, commas, line ends and quotes at either end of a text are dropped.
public static class LocalizationReader
{
    const string Ends = "\n\r, \"";
    const string Skipped = ", ";

    /// Fills the table anew. Of two texts with one identifier the later one stays.
    public static void Parse(string text, Dictionary<string, string> table)
    {
        table.Clear();
        table.EnsureCapacity(text.AsSpan().Count('\n') + 1);
        Parse(text, (_, ident, words) => table[ident] = words);
    }

    /// Each text with its identifier and the place where it ends, for whoever looks for mistakes.
    public static void Parse(string text, Action<int, string, string> found)
    {
        var rest = text.AsSpan().TrimStart(Skipped);
        while (!rest.IsEmpty && TryParseIdent(ref rest, out var ident))
        {
            var words = ParseText(ref rest).Trim(Ends).ToString();
            found(text.Length - rest.Length, ident.ToString(), words);
        }
    }

    static bool TryParseIdent(ref ReadOnlySpan<char> rest, out ReadOnlySpan<char> ident)
    {
        var comma = rest.IndexOf(',');
        ident = rest[..Math.Max(comma, 0)].Trim(Ends);
        if (comma <= 0)
            return false;
        rest = rest[comma..].TrimStart(Skipped);
        return !rest.IsEmpty;
    }

    /// Leaves the closing quote or line end in the rest, where it belongs to the next identifier, which drops it.
    static ReadOnlySpan<char> ParseText(ref ReadOnlySpan<char> rest)
    {
        var quoted = rest[0] == '"';
        var length = quoted ? GetStringLength(rest) : LineLength(rest);
        var raw = quoted ? rest.Slice(1, length) : rest[..length];
        rest = rest[length..].TrimStart(Skipped);
        return raw;
    }

    static int LineLength(ReadOnlySpan<char> text)
    {
        var end = text.IndexOf('\n');
        return end < 0 ? text.Length : Math.Max(end, 1);
    }

    /// From the opening quote to the closing one: the first after it that is not one of a pair.
    static int GetStringLength(ReadOnlySpan<char> text)
    {
        var at = 1;
        while (true)
        {
            var quote = text[at..].IndexOf('"');
            if (quote < 0)
                return text.Length - 1;
            at += quote + 1;
            if (at >= text.Length)
                return text.Length - 1;
            if (text[at] != '"')
                return at - 1;
            at++;
        }
    }
}
