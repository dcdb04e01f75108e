using System.Globalization;
using System.Text.Json;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Library;

/// A value of a JSON document that design tables and server answers are read from. A missing member is a
/// value too, and every conversion has an answer for it: documents leave out what is zero, empty or false.
public readonly struct Json
{
    readonly JsonElement element;
    readonly ReadPlace? place;

    internal Json(JsonElement element, ReadPlace? place = null)
    {
        this.element = element;
        this.place = place;
    }

    /// Reads a whole text. The value stays good as long as anybody holds it.
    public static Json Parse(string text)
    {
        using var document = JsonDocument.Parse(text);
        return new(document.RootElement.Clone());
    }

    public bool IsAbsent => element.ValueKind == JsonValueKind.Undefined;
    public bool IsAbsentOrNull => element.ValueKind is JsonValueKind.Undefined or JsonValueKind.Null;
    public bool IsObject => element.ValueKind == JsonValueKind.Object;
    public bool IsArray => element.ValueKind == JsonValueKind.Array;
    public bool IsText => element.ValueKind == JsonValueKind.String;
    public bool IsNumber => element.ValueKind == JsonValueKind.Number;
    public bool IsFlag => element.ValueKind is JsonValueKind.True or JsonValueKind.False;

    /// The member of that name; an absent value when there is none, or when this is no object.
    public Json this[string member] => new(
        IsObject && element.TryGetProperty(member, out var found) ? found : default,
        place?.Member(member));

    /// The elements in order; none for an absent value.
    public IEnumerable<Json> Elements
    {
        get
        {
            if (IsAbsentOrNull)
                yield break;
            if (!IsArray)
                throw new FormatException($"a list is expected, found {this}");
            var index = 0;
            foreach (var item in element.EnumerateArray())
                yield return new(item, place?.Element(index++));
        }
    }

    public int Length => IsArray ? element.GetArrayLength() : 0;

    /// The members in the order of the document; none for an absent value.
    public IEnumerable<KeyValuePair<string, Json>> Members
    {
        get
        {
            if (IsAbsentOrNull)
                yield break;
            if (!IsObject)
                throw new FormatException($"an object is expected, found {this}");
            foreach (var member in element.EnumerateObject())
                yield return new(member.Name, new(member.Value, place?.Member(member.Name)));
        }
    }

    /// A whole number: fractions are cut off, a text is read as a number, all else counts as 0.
    public int AsInt()
    {
        switch (element.ValueKind)
        {
            case JsonValueKind.Number:
                return element.TryGetInt32(out var whole) ? whole : (int)element.GetDouble();
            case JsonValueKind.String when double.TryParse(element.GetString(), NumberStyles.Float, CultureInfo.InvariantCulture, out var number):
                return (int)number;
            case JsonValueKind.Undefined:
                return 0;
            default:
                place?.Remark($"a number is expected, {this} counts as 0");
                return 0;
        }
    }

    /// True or false. Every number is true, even 0, and so is every text but "" and "false".
    public bool AsFlag()
    {
        switch (element.ValueKind)
        {
            case JsonValueKind.True:
                return true;
            case JsonValueKind.Number:
                place?.Remark($"true or false is expected, every number counts as true");
                return true;
            case JsonValueKind.String:
                var text = element.GetString()!;
                return bool.TryParse(text, out var flag) ? flag : text.Length > 0;
            default:
                return false;
        }
    }

    /// True for a number above 0. This is how most tables write a switch: 1 or 0.
    public bool AsSwitch() => AsInt() > 0;

    /// The text, or none when it is missing.
    public string? AsText() => IsAbsentOrNull ? null : AsNodeText();

    /// The text, empty when it is missing.
    public string AsNodeText()
    {
        switch (element.ValueKind)
        {
            case JsonValueKind.String:
                return element.GetString()!;
            case JsonValueKind.Number:
                return element.GetRawText();
            case JsonValueKind.True:
                return "true";
            case JsonValueKind.False:
                return "false";
            case JsonValueKind.Null:
                return "null";
            case JsonValueKind.Undefined:
                return "";
            default:
                place?.Remark("a text is expected, lists and objects count as empty");
                return "";
        }
    }

    /// A moment in UTC: a date text, or seconds since 1970. Missing means "never": the last moment there is.
    public DateTime AsDateTime()
    {
        if (IsAbsentOrNull)
            return DateTime.MaxValue;
        if (IsText && DateTime.TryParse(element.GetString(), CultureInfo.InvariantCulture,
                DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal, out var date))
            return date;
        return DateTime.UnixEpoch.AddSeconds(AsInt());
    }

    /// A copy that lives on after the document it came from is given up.
    public Json Keep() => IsAbsent ? default : new(element.Clone());

    /// The value as JSON text.
    public override string ToString() => IsAbsent ? "nothing" : element.GetRawText();

    /// Says that the value makes no sense where it stands: to the log, or with its place to whoever checks the sources.
    internal void Complain(string text, Action<string>? log = null)
    {
        if (place != null)
            place.Remark(text);
        else
            (log ?? Log.Warning)(text);
    }

    internal void RequireObject()
    {
        if (!IsObject)
            throw new FormatException($"an object is expected, found {this}");
    }
}
