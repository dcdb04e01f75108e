using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Cloudlift.Checks;

/// The parameters of an action, and which of them anybody has asked for: the others do nothing.
sealed class HeardParameters(IReadOnlyDictionary<string, object?> all) : IReadOnlyDictionary<string, object?>
{
    readonly List<string> heard = [];

    public IEnumerable<string> Heard => heard.Distinct();
    public IEnumerable<string> Ignored => all.Keys.Except(heard).Where(name => !name.StartsWith('_'));

    public bool TryGetValue(string key, [MaybeNullWhen(false)] out object? value) => Hear(key).TryGetValue(key, out value);
    public bool ContainsKey(string key) => Hear(key).ContainsKey(key);
    public object? this[string key] => Hear(key)[key];

    IReadOnlyDictionary<string, object?> Hear(string key)
    {
        heard.Add(key);
        return all;
    }

    public IEnumerable<string> Keys => all.Keys;
    public IEnumerable<object?> Values => all.Values;
    public int Count => all.Count;
    public IEnumerator<KeyValuePair<string, object?>> GetEnumerator() => all.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
