using System.Globalization;

namespace Cloudlift.Game.Library;

/// Turns JSON into plain values, for parameters whose shape only their user knows:
/// int, float, string, bool, object?[] and Dictionary&lt;string, object?&gt;.
public static class ValueReader
{
    public static object? ReadValue(Json value)
    {
        if (value.IsNumber)
            return ReadNumber(value.ToString());
        if (value.IsText)
            return value.AsNodeText();
        if (value.IsFlag)
            return value.AsFlag();
        if (value.IsArray)
            return ReadArray(value);
        return value.IsObject ? ReadObject(value) : null;
    }

    public static object?[] ReadArray(Json value) => value.ToArray(ReadValue);

    public static Dictionary<string, object?> ReadObject(Json value)
    {
        var members = new Dictionary<string, object?>();
        foreach (var (name, member) in value.Members)
            members[name] = ReadValue(member);
        return members;
    }

    static object ReadNumber(string text)
    {
        if (int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var whole))
            return whole;
        return float.Parse(text, NumberStyles.Float, CultureInfo.InvariantCulture);
    }
}
