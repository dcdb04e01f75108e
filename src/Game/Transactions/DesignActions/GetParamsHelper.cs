using System.Globalization;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Transactions;

/// Reads the parameters of design actions. A value of the wrong type is a mistake in the design: it is named, and the
/// action is left out.
public static class GetParamsHelper
{
    /// A whole number is an int, any other a float: neither is read as the other.
    public static T GetOrDefault<T>(this IReadOnlyDictionary<string, object?> parameters, string key, T byDefault) =>
        !parameters.TryGetValue(key, out var value) ? byDefault
        : value is T typed ? typed
        : throw new FormatException($"\"{key}\" should be {WordsFor(typeof(T))}, found {WordsFor(value)}");

    static object WordsFor(object? value) => value switch { null => "nothing", object[] => "a list", IReadOnlyDictionary<string, object?> => "an object", _ => value };

    static string WordsFor(Type type) => type == typeof(int) ? "a whole number" : type == typeof(float) ? "a number with a decimal point"
        : type == typeof(string) ? "a text" : type == typeof(bool) ? "true or false" : "an object: {...}";

    /// Any number, also one written as a text; none when it is missing, or can't be read, which is logged.
    public static float? GetFloat(this IReadOnlyDictionary<string, object?> parameters, string key)
    {
        if (!parameters.TryGetValue(key, out var value))
            return null;
        if (float.TryParse(Convert.ToString(value, CultureInfo.InvariantCulture), CultureInfo.InvariantCulture, out var number))
            return number;
        Log.Error($"\"{key}\" parse error: {value} is no number");
        return null;
    }

    /// {"x": 3, "y": 4}; what is missing is 0.
    public static (float X, float Y)? GetPosition(this IReadOnlyDictionary<string, object?> parameters, string key) =>
        parameters.GetOrDefault<IReadOnlyDictionary<string, object?>?>(key, null) is { } position
            ? (position.GetFloat("x") ?? 0, position.GetFloat("y") ?? 0)
            : null;
}
