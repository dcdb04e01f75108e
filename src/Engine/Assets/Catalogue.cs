using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Assets;

/// What is made in code and asked for by address. All other addresses are files of the content folder.
public sealed class Catalogue
{
    readonly Dictionary<(Type, string), Func<object>> made = [];
    readonly Dictionary<string, List<string>> labels = [];

    /// A template by its address, with labels under which several are found at once.
    public Prefab Add(string address, Func<SceneObject> build, params ReadOnlySpan<string> labelled)
    {
        var template = new Prefab(address, build);
        Add(address, () => template, labelled);
        return template;
    }

    /// Anything else that is written in code rather than in a file.
    public void Add<T>(string address, Func<T> make, params ReadOnlySpan<string> labelled) where T : class
    {
        made[(typeof(T), address)] = make;
        foreach (var label in labelled)
            if (!labels.TryGetValue(label, out var list))
                labels[label] = [address];
            else if (!list.Contains(address))
                list.Add(address);
    }

    public bool TryMake<T>(string address, out T? asset) where T : class
    {
        var known = made.TryGetValue((typeof(T), address), out var make);
        asset = known ? (T)make!() : null;
        return known;
    }

    public IReadOnlyList<string> Labelled(string label) => labels.TryGetValue(label, out var list) ? list : [];
}
