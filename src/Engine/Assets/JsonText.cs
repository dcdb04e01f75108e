using System.Text;
using System.Text.Json;

namespace Cloudlift.Engine.Assets;

/// Changes a value in a JSON file that people write: comments, blanks and the order of everything else stay.
public static class JsonText
{
    static readonly JsonReaderOptions Format = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// The path names members, and elements by their number: Replace(text, "[4, 7]", "decor", 3, "at").
    /// A member that isn't there comes last in its object.
    public static string Replace(string text, string value, params ReadOnlySpan<object> path)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        var json = new Utf8JsonReader(bytes, Format);
        json.Read();
        for (var i = 0; i < path.Length; i++)
            if (!Enter(ref json, path[i], out var lastEnd))
                return i == path.Length - 1 && path[i] is string name && json.TokenType == JsonTokenType.EndObject
                    ? Put(lastEnd, lastEnd, $"{(bytes[lastEnd - 1] == '{' ? " " : ", ")}\"{name}\": {value}")
                    : throw new ArgumentException($"There is no {string.Join(", ", path[..(i + 1)].ToArray())} in this file");
        var start = (int)json.TokenStartIndex;
        json.Skip();
        return Put(start, (int)json.BytesConsumed, value);

        string Put(int from, int to, string what) => Encoding.UTF8.GetString(bytes, 0, from) + what + Encoding.UTF8.GetString(bytes, to, bytes.Length - to);
    }

    /// An element stands twice then, the second right after the first and as it is indented.
    public static string Repeat(string text, params ReadOnlySpan<object> path)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        var json = new Utf8JsonReader(bytes, Format);
        json.Read();
        foreach (var step in path)
            if (!Enter(ref json, step, out _))
                throw new ArgumentException($"There is no {string.Join(", ", path.ToArray())} in this file");
        var start = (int)json.TokenStartIndex;
        json.Skip();
        var (end, line) = ((int)json.BytesConsumed, bytes.AsSpan(0, start).LastIndexOf((byte)'\n') + 1);
        var before = Encoding.UTF8.GetString(bytes, line, start - line);
        return Encoding.UTF8.GetString(bytes, 0, end) + (string.IsNullOrWhiteSpace(before) ? $",\n{before}" : ", ")
            + Encoding.UTF8.GetString(bytes, start, end - start) + Encoding.UTF8.GetString(bytes, end, bytes.Length - end);
    }

    /// Stands on the value then; otherwise on the end of what holds it.
    static bool Enter(ref Utf8JsonReader json, object step, out int lastEnd)
    {
        lastEnd = (int)json.BytesConsumed;
        if (json.TokenType != (step is string ? JsonTokenType.StartObject : JsonTokenType.StartArray))
            return false;
        for (var at = 0; json.Read() && json.TokenType is not (JsonTokenType.EndObject or JsonTokenType.EndArray); at++)
        {
            var isIt = step is string name ? json.ValueTextEquals(name) : at == (int)step;
            if (step is string)
                json.Read();
            if (isIt)
                return true;
            json.Skip();
            lastEnd = (int)json.BytesConsumed;
        }
        return false;
    }
}
