using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Assets;

/// Which addresses exist: each leads to something made in code, or to a file of the content folder.
public sealed class Catalogue
{
    readonly Dictionary<(Type, string), Func<object>> made = [];
    readonly Dictionary<string, List<string>> labels = [];
    readonly Dictionary<string, string> files = [];
    readonly List<(string Prefix, string Folder)> folders = [];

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

    /// One address that leads to a file of the content folder.
    public void AddFile(string address, string file) => files[address] = file;

    /// Addresses that begin so are files of a content folder: ("Match3/Levels/", "levels/"). # stands for any number.
    /// The longest text that fits wins; of several folders for one text the first that has the file.
    public void AddFolder(string prefix, string folder)
    {
        var at = folders.FindIndex(f => f.Prefix.Length < prefix.Length);
        folders.Insert(at < 0 ? folders.Count : at, (prefix, folder));
    }

    public bool TryMake<T>(string address, out T? asset) where T : class
    {
        var known = made.TryGetValue((typeof(T), address), out var make);
        asset = known ? (T)make!() : null;
        return known;
    }

    /// Where in the content folder the asset may be, the likeliest file first; without the part in square brackets.
    public IReadOnlyList<string> FilesOf(string address)
    {
        var bracket = address.EndsWith(']') ? address.LastIndexOf('[') : -1;
        var file = bracket < 0 ? address : address[..bracket];
        if (files.TryGetValue(file, out var known))
            return [known];
        var found = new List<string>();
        string? chosen = null;
        foreach (var (prefix, folder) in folders)
            if ((chosen ?? prefix) == prefix && LengthOf(prefix, file) is var length and > 0)
            {
                chosen = prefix;
                found.Add(folder + file[length..]);
            }
        return found.Count > 0 ? found : [file];
    }

    public IReadOnlyList<string> Labelled(string label) => labels.TryGetValue(label, out var list) ? list : [];

    /// How much of the address the prefix covers; 0 when it begins otherwise.
    static int LengthOf(string prefix, string address)
    {
        var at = 0;
        foreach (var letter in prefix)
        {
            var start = at;
            if (letter == '#')
                while (at < address.Length && char.IsAsciiDigit(address[at]))
                    at++;
            else if (at < address.Length && address[at] == letter)
                at++;
            if (at == start)
                return 0;
        }
        return at;
    }
}
