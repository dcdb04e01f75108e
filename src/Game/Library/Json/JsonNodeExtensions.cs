using System.Globalization;
using System.Text.Json.Nodes;

namespace Cloudlift.Game.Library;

/// Plain values as JSON, for the arguments of server commands.
public static class JsonNodeExtensions
{
    /// In the form that Json.AsDateTime reads back, on any machine.
    public static JsonNode ToJsonNode(this DateTime date) =>
        (JsonNode)date.ToUniversalTime().ToString("yyyy-MM-dd'T'HH:mm:ss'Z'", CultureInfo.InvariantCulture);

    public static JsonNode ToJsonNode(this IEnumerable<int> numbers)
    {
        var array = new JsonArray();
        foreach (var number in numbers)
            array.Add((JsonNode)number);
        return array;
    }

    /// A large or broken number as the server expects it: with 15 digits at most, 1.73456789012346E+15.
    public static JsonNode ToJsonNode(this double number) => JsonNode.Parse(number.ToString("G15", CultureInfo.InvariantCulture))!;
}
