/*
 * Turns the tuning JSON into a list of settings and numbers, in the form that
 * Match3SettingsHelper.FillSettingsData takes. The overload for a folder fetches the text and
 * hands its bytes to the other, which walks them token by token. Malformed JSON, an unknown name
 * or a value that is no number ends the reading with a TuningException, so no partial list comes
 * back.
 */
using System.Text;
using System.Text.Json;
using Cloudlift.Engine.Assets;

namespace Cloudlift.Game.Match3;

/// Reads content/board/tuning.json: one object, setting name to number, with comments. The file explains itself.
public static class TuningFile
{
    public const string Name = "board/tuning.json";

    public static List<KeyValuePair<M3Setting, float>> Read(Folder content) => Read(Encoding.UTF8.GetBytes(content.ReadText(Name)), Name);

    /// <exception cref="TuningException">Names the source, the line and what is wrong there.</exception>
    public static List<KeyValuePair<M3Setting, float>> Read(ReadOnlySpan<byte> json, string source)
    {
        var reader = new Utf8JsonReader(json, new JsonReaderOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        // A list keeps repeated names in file order, so that FillSettingsData can let the later
        // one win.
        var values = new List<KeyValuePair<M3Setting, float>>();
        try
        {
            if (!reader.Read() || reader.TokenType != JsonTokenType.StartObject)
                throw Wrong(json, reader, source, "expected an object of settings");
            while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
            {
                // An empty name already fails in TryParse, so name[0] is only reached when there
                // is a character.
                var name = reader.GetString()!;
                // Numbers are no names, although an enumeration would take them.
                if (!Enum.TryParse<M3Setting>(name, out var setting) || char.IsAsciiDigit(name[0]) || name[0] == '-')
                    throw Wrong(json, reader, source, $"no setting \"{name}\"");
                reader.Read();
                if (reader.TokenType != JsonTokenType.Number)
                    throw Wrong(json, reader, source, $"{name} must be a number");
                values.Add(new(setting, reader.GetSingle()));
            }
            return values;
        }
        catch (JsonException failure)
        {
            // JsonException counts lines from 0, the message from 1.
            throw new TuningException(source, (int)(failure.LineNumber ?? 0) + 1, JsonFile.ReasonOf(failure, Encoding.UTF8.GetString(json)), failure);
        }
    }

    static TuningException Wrong(ReadOnlySpan<byte> json, in Utf8JsonReader reader, string source, string reason) =>
        new(source, json[..(int)reader.TokenStartIndex].Count((byte)'\n') + 1, reason);
}

/// The tuning file cannot be used.
public sealed class TuningException(string source, int line, string reason, Exception? cause = null) : Exception($"{source}, line {line}: {reason}", cause)
{
    public int Line => line;
    public string Reason => reason;
}
