using Cloudlift.Engine.Scene;

namespace Cloudlift.Gallery;

/// All pages, by name. One that asks for its language has two: ShopEnglish and ShopRussian.
public static class PageList
{
    static readonly SortedDictionary<string, Func<IGalleryPage>> Pages = new(StringComparer.Ordinal);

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
            else
                Pages[type.Name] = () => (IGalleryPage)Activator.CreateInstance(type)!;
    }

    public static IEnumerable<string> Names => Pages.Keys;

    /// The whole name, in any case, or its beginning.
    public static string? Find(string name) =>
        Names.FirstOrDefault(n => n.Equals(name, StringComparison.OrdinalIgnoreCase))
        ?? Names.FirstOrDefault(n => n.StartsWith(name, StringComparison.OrdinalIgnoreCase));

    /// Shows a page in place of the one before.
    public static IGalleryPage Open(string name, Stage stage)
    {
        var page = Pages[name]();
        stage.Load(new SceneDefinition(name, () => stage.SceneContainer.Inject(page).Build()));
        return page;
    }
}
