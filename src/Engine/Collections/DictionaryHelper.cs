namespace Cloudlift.Engine.Collections;

public static class DictionaryHelper
{
    /// The value of this name if there is one of the wanted type, else the default. Fine without a table, too.
    public static T Get<T>(this IReadOnlyDictionary<string, object?>? table, string key, T fallback) =>
        table is not null && table.TryGetValue(key, out var value) && value is T typed ? typed : fallback;
}
