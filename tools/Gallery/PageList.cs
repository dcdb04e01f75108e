using Cloudlift.Engine.Scene;

namespace Cloudlift.Gallery;

/// All pages, by name.
static class PageList
{
    static readonly Type[] Pages = [.. typeof(PageList).Assembly.GetTypes()
        .Where(t => typeof(IGalleryPage).IsAssignableFrom(t) && t is { IsAbstract: false, IsInterface: false })
        .OrderBy(t => t.Name, StringComparer.Ordinal)];

    public static IEnumerable<string> Names => Pages.Select(p => p.Name);

    /// The whole name, in any case, or its beginning.
    public static string? Find(string name) =>
        Names.FirstOrDefault(n => n.Equals(name, StringComparison.OrdinalIgnoreCase))
        ?? Names.FirstOrDefault(n => n.StartsWith(name, StringComparison.OrdinalIgnoreCase));

    /// Shows a page in place of the one before.
    public static IGalleryPage Open(string name, Stage stage)
    {
        var page = (IGalleryPage)Activator.CreateInstance(Pages.First(p => p.Name == name))!;
        stage.Load(new SceneDefinition(name, () => stage.SceneContainer.Inject(page).Build()));
        return page;
    }
}
