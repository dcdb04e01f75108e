namespace Cloudlift.Game.Saves;

/// Texts as they stand in a save text.
static class SqlText
{
    public static string Quote(string? text) => text is null ? "null" : $"'{text.Replace("'", "''")}'";

    public static string Unquote(string literal) => literal[1..^1].Replace("''", "'");
}
