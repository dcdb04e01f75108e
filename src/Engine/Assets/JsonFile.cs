using System.Collections;
using System.Reflection;
using System.Text;
using System.Text.Json;

namespace Cloudlift.Engine.Assets;

/// Where something stands in its file, counted from 1. Objects that have one are told it.
public readonly record struct FilePlace(int Line, int Column);

public interface IHasFilePlace
{
    FilePlace Place { get; set; }
}

/// Reads JSON that designers write, with comments and with commas after a last element, into objects whose members are called
/// the same. A member that is left out stays as it is in a new object, unless its constructor can't do without it; one that
/// there isn't is a mistake, and so is null.
/// The standard serializer does all that too, but has a thousand methods compiled for it each time that the game starts.
public sealed class JsonFile(params JsonFile.Form[] forms)
{
    /// What stands in the file in another form, as a cell [x, y] does: Read makes it of that. A FormatException says what is wrong with it.
    /// Written as an object: whatever stands there, as a text, a float, a bool or an object[] of such.
    public sealed record Form(Type Of, Type Written, Func<object, object> Read);

    /// No place, size or time of the game comes near it; what does is a slip of the finger, and its sums would be none.
    const int Largest = 1_000_000;

    static readonly JsonReaderOptions Format = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// A mistake leaves as an InvalidDataException that names its place; "line", "column" and the "reason" alone are in its data too.
    public T Parse<T>(string text, string name)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        var json = new Utf8JsonReader(bytes, Format);
        try
        {
            json.Read();
            var value = (T)new Reading(forms, bytes).Value(ref json, typeof(T));
            json.Read();
            return value;
        }
        catch (Exception failure) when (failure is JsonException or FormatException or ArgumentException)
        {
            var before = bytes.AsSpan(0, (int)json.BytesConsumed);
            var (line, column) = failure is JsonException { LineNumber: { } row, BytePositionInLine: { } place }
                ? ((int)row + 1, (int)place + 1)
                : (before.Count((byte)'\n') + 1, before.Length - before.LastIndexOf((byte)'\n'));
            var reason = failure is JsonException slip ? ReasonOf(slip, text) : failure.Message;
            throw new InvalidDataException($"{name}, line {line}, column {column}: {reason}") { Data = { ["line"] = line, ["column"] = column, ["reason"] = reason } };
        }
    }

    /// What is wrong with a text that is no JSON, in the words of those who write such files, and without its place.
    public static string ReasonOf(JsonException failure, string file)
    {
        if (string.IsNullOrWhiteSpace(file))
            return "the file is empty";
        var line = Encoding.UTF8.GetBytes(file.Split('\n').ElementAtOrDefault((int)(failure.LineNumber ?? 0)) ?? "");
        var place = (int)Math.Min(failure.BytePositionInLine ?? 0, line.Length);
        return ReasonOf(failure.Message.Split(" LineNumber:")[0], Encoding.UTF8.GetString(line, 0, place), Encoding.UTF8.GetString(line, place, line.Length - place));
    }

    static string ReasonOf(string message, string before, string after) => message switch
    {
        _ when after is ['“' or '”' or '„' or '«' or '‘' or '’', ..] => "quotation marks are straight here: \"",
        _ when (before + after).TrimStart() is var line && (line.StartsWith("<<<<<<<", StringComparison.Ordinal) || line.StartsWith(">>>>>>>", StringComparison.Ordinal) || line.StartsWith("=======", StringComparison.Ordinal)) =>
            "two versions of the file were joined here: keep what you want of both, and take out the lines with <<<<<<<, ======= and >>>>>>>",
        _ when after is [>= '0' and <= '9', ..] && before is [.., >= '0' and <= '9', ','] => "a number has a point, no comma",
        var text when text.Contains("after a property name", StringComparison.Ordinal) && before.TrimEnd().Split('"') is [.., var name, ""] && name.Contains(':') => "a quotation mark is missing in this line",
        var text when text.Contains("invalid after a value", StringComparison.Ordinal) => "a comma is missing before this",
        var text when text.Contains("invalid within a JSON string", StringComparison.Ordinal) || text.Contains("Expected end of string", StringComparison.Ordinal) => "a quotation mark is missing in this line",
        var text when text.Contains("start of a property name", StringComparison.Ordinal) => "a name in quotation marks belongs here",
        var text when text.Contains("after a property name", StringComparison.Ordinal) => "a colon is missing before this",
        var text when text.Contains("start of a value", StringComparison.Ordinal) => "a value belongs here: a number, true, false, a text in quotation marks, [...] or {...}",
        var text when text.Contains("without a matching open", StringComparison.Ordinal) => "this closes what was never opened, or something else has to be closed first",
        var text when text.Contains("Expected depth to be zero", StringComparison.Ordinal) => "the file ends too early: a bracket is never closed",
        var text when text.Contains("after a single JSON value", StringComparison.Ordinal) => "the file should end here: a bracket too many stands before it",
        var text => text,
    };

    /// One file on its way.
    sealed class Reading(Form[] forms, byte[] text)
    {
        readonly Dictionary<Type, Dictionary<string, PropertyInfo>> members = [];

        /// The reader stands on the value's first token, and afterwards on its last.
        public object Value(ref Utf8JsonReader json, Type type)
        {
            type = Nullable.GetUnderlyingType(type) ?? type;
            foreach (var form in forms)
                if (form.Of == type)
                    return form.Read(Value(ref json, form.Written));

            switch (json.TokenType)
            {
                case JsonTokenType.String when type == typeof(string) || type == typeof(object):
                    return json.GetString()!;
                case JsonTokenType.String when type.IsEnum && Enum.TryParse(type, json.GetString(), ignoreCase: true, out var word):
                    return word;
                case JsonTokenType.True or JsonTokenType.False when type == typeof(bool) || type == typeof(object):
                    return json.GetBoolean();
                case JsonTokenType.Number when (type == typeof(float) || type == typeof(object)) && json.TryGetSingle(out var number) && MathF.Abs(number) <= Largest:
                    return number;
                case JsonTokenType.Number when type == typeof(int) && json.TryGetInt32(out var whole):
                    return whole;
                case JsonTokenType.Number when type == typeof(uint) && json.TryGetUInt32(out var natural):
                    return natural;
                case JsonTokenType.StartArray when type == typeof(object):
                    return List(ref json, type);
                case JsonTokenType.StartArray when type.IsArray:
                    return List(ref json, type.GetElementType()!);
                case JsonTokenType.StartObject when type.IsAssignableTo(typeof(IDictionary)):
                    return Dictionary(ref json, type);
                case JsonTokenType.StartObject when type.IsClass && type != typeof(string) && !type.IsArray:
                    return Object(ref json, type);
                default:
                    throw new FormatException($"Here belongs {WordsFor(type)}");
            }
        }

        static string WordsFor(Type type) => type switch
        {
            { IsEnum: true } => $"one of {string.Join(", ", Enum.GetNames(type).Select(JsonNamingPolicy.CamelCase.ConvertName))}",
            { IsArray: true } => "a list: [...]",
            _ when type == typeof(string) => "a text in quotation marks",
            _ when type == typeof(bool) => "true or false",
            _ when type == typeof(float) => $"a number, up to {Largest}",
            { IsValueType: true } => "a whole number",
            _ when type == typeof(object) => "a value",
            _ => "an object: {...}",
        };

        Array List(ref Utf8JsonReader json, Type type)
        {
            var items = new ArrayList();
            while (json.Read() && json.TokenType != JsonTokenType.EndArray)
                items.Add(Value(ref json, type));
            return items.ToArray(type);
        }

        IDictionary Dictionary(ref Utf8JsonReader json, Type type)
        {
            var (members, types) = ((IDictionary)Activator.CreateInstance(type)!, type.GetGenericArguments());
            while (json.Read() && json.TokenType != JsonTokenType.EndObject)
            {
                var name = json.GetString()!;
                object key = types[0] == typeof(string) ? name
                    : int.TryParse(name, out var number) ? number : throw new FormatException($"\"{name}\" is no number");
                if (members.Contains(key))
                    throw new FormatException($"\"{name}\" stands here twice");
                json.Read();
                members[key] = Value(ref json, types[1]);
            }
            return members;
        }

        object Object(ref Utf8JsonReader json, Type type)
        {
            if (!members.TryGetValue(type, out var known))
                members[type] = known = MembersOf(type);
            var constructor = type.GetConstructors()[0];
            var parameters = constructor.GetParameters();
            var made = constructor.Invoke(Array.ConvertAll(parameters, static p => p.HasDefaultValue ? p.DefaultValue : null));
            var needed = new List<string>();
            foreach (var parameter in parameters)
                if (!parameter.HasDefaultValue)
                    needed.Add(JsonNamingPolicy.CamelCase.ConvertName(parameter.Name!));
            var (place, given) = (PlaceOf((int)json.TokenStartIndex), new List<PropertyInfo>());
            if (made is IHasFilePlace placed)
                placed.Place = place;
            while (json.Read() && json.TokenType != JsonTokenType.EndObject)
            {
                var name = json.GetString()!;
                if (!known.TryGetValue(name, out var member))
                    throw new FormatException($"There is no \"{name}\" here, only {string.Join(", ", known.Keys)}");
                if (given.Contains(member))
                    throw new FormatException($"\"{name}\" stands here twice");
                given.Add(member);
                json.Read();
                member.SetValue(made, Value(ref json, member.PropertyType), BindingFlags.DoNotWrapExceptions, null, null, null);
                needed.Remove(name);
            }
            return needed.Count == 0 ? made : throw new JsonException($"\"{needed[0]}\" is missing here", null, place.Line - 1, place.Column - 1);
        }

        FilePlace PlaceOf(int index) => new(text.AsSpan(0, index).Count((byte)'\n') + 1, index - text.AsSpan(0, index).LastIndexOf((byte)'\n'));

        static Dictionary<string, PropertyInfo> MembersOf(Type type)
        {
            var members = new Dictionary<string, PropertyInfo>();
            foreach (var property in type.GetProperties())
                if (property.SetMethod is { IsPublic: true } && property.PropertyType != typeof(FilePlace))
                    members[JsonNamingPolicy.CamelCase.ConvertName(property.Name)] = property;
            return members;
        }
    }
}
