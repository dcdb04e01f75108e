using Cloudlift.Engine.Scene;
using Cloudlift.Gallery.Pages;

namespace Cloudlift.Gallery;

/// All pages, by name. One that asks for its language has two: BankEnglish and BankRussian. One that asks for a text takes it behind a colon: Scenes:winch. Levels have theirs by themselves.
public static class PageList
{
    static readonly SortedDictionary<string, Func<IGalleryPage>> Pages = new(StringComparer.Ordinal);

    static readonly Dictionary<string, Func<string, IGalleryPage>> About = new(StringComparer.OrdinalIgnoreCase);

    static PageList()
    {
        foreach (var type in typeof(PageList).Assembly.GetTypes())
            if (!typeof(IGalleryPage).IsAssignableFrom(type) || type is { IsAbstract: true } or { IsInterface: true })
                continue;
            else if (type.GetConstructor([typeof(bool)]) is { } inLanguage)
            {
                Pages[type.Name + "English"] = () => (IGalleryPage)inLanguage.Invoke([false]);
                Pages[type.Name + "Russian"] = () => (IGalleryPage)inLanguage.Invoke([true]);
            }
            else if (type.GetConstructor([typeof(string)]) is { } about)
            {
                Pages[type.Name] = () => (IGalleryPage)about.Invoke([about.GetParameters()[0].DefaultValue]);
                About[type.Name] = text => (IGalleryPage)about.Invoke([text]);
            }
            else if (type.GetConstructor([]) is not null)
                Pages[type.Name] = () => (IGalleryPage)Activator.CreateInstance(type)!;
        foreach (var (name, make) in LevelOfFile.All())
            Pages[name] = make;
    }

    public static IEnumerable<string> Names => Pages.Keys;

    /// The whole name, in any case, or its beginning.
    public static string? Find(string name) =>
        name.IndexOf(':') is > 0 and var colon && About.ContainsKey(name[..colon]) ? name
        : Names.FirstOrDefault(n => n.Equals(name, StringComparison.OrdinalIgnoreCase))
        ?? Names.FirstOrDefault(n => n.StartsWith(name, StringComparison.OrdinalIgnoreCase));

    /// What the page before holds of changed files is let go first.
    public static void OpenAnew(string name, Stage stage) => stage.Load(new SceneDefinition(name, () => [new SceneObject("Again", new Again(name))]));

    sealed class Again(string name) : Component
    {
        protected override void Started() => After(0.05f, () =>
        {
            GC.Collect(); // a file that was read stays known as long as its text is in memory
            Open(name, Stage);
        });
    }

    /// Shows a page in place of the one before.
    public static IGalleryPage Open(string name, Stage stage)
    {
        var page = Pages.TryGetValue(name, out var make) ? make() : About[name[..name.IndexOf(':')]](name[(name.IndexOf(':') + 1)..]);
        stage.Load(new SceneDefinition(name, () => stage.SceneContainer.Inject(page).Build()));
        return page;
    }
}
