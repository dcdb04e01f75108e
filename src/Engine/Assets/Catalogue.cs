using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Assets;

/// What is made in code and asked for by address. All other addresses are files of the content folder.
public sealed class Catalogue
{
    readonly Dictionary<(Type, string), Func<object>> made = [];

    /// A template by its address.
    public void Add(string address, Func<SceneObject> build)
    {
        var template = new Prefab(address, build);
        Add(address, () => template);
    }

    /// Anything else that is written in code rather than in a file.
    public void Add<T>(string address, Func<T> make) where T : class => made[(typeof(T), address)] = make;

    public bool TryMake<T>(string address, out T? asset) where T : class
    {
        var known = made.TryGetValue((typeof(T), address), out var make);
        asset = known ? (T)make!() : null;
        return known;
    }
}
