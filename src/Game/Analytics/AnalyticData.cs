using System.Text.Json.Nodes;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Analytics;

/// An event for the statistics: named values, read in the order in which they were added.
public sealed class AnalyticData
{
    const string EventTypeName = "event_type";

    readonly OrderedDictionary<string, object> dataParams = [];

    public AnalyticData(string eventType) => AddParam(EventTypeName, EventType = eventType);

    public string EventType { get; }

    /// Microseconds since 1970, 0 when the event has no time.
    public long GetTs => dataParams.GetValueOrDefault("ts") as long? ?? 0;

    /// Whole numbers, numbers with a fraction, texts, yes and no: others are left out when it is written.
    public AnalyticData AddParam(string name, object value)
    {
        dataParams.Add(name, value);
        return this;
    }

    public bool HasParam(string name) => dataParams.ContainsKey(name);

    public JsonObject ToJson()
    {
        var json = new JsonObject();
        foreach (var (name, value) in Written<JsonNode>(value => value switch
        {
            int number => number,
            long number => number,
            float number when float.IsFinite(number) => number,
            double number when double.IsFinite(number) => number,
            string text => text,
            bool yes => yes,
            _ => null,
        }))
            json.Add(name, value);
        return json;
    }

    /// For services outside of the game, which know texts, long and double.
    public KeyValuePair<string, object>[] ToServiceParams() => [.. Written<object>(value => value switch
    {
        int number => (long)number,
        float number => (double)number,
        double or string => value,
        bool yes => yes ? 1L : 0L,
        _ => null,
    })];

    IEnumerable<KeyValuePair<string, T>> Written<T>(Func<object, T?> write) where T : class
    {
        foreach (var (name, value) in dataParams)
            if (write(value) is { } written)
                yield return new(name, written);
            else
                Log.Error($"[Analytics] {EventType}, {name}: {value.GetType().Name} is unacceptable type");
    }
}
