using Cloudlift.Engine.Assets;
using Cloudlift.Game.Library;

namespace Cloudlift.Checks;

/// Reads the sources with the game's own loader, which hears about every field, and then looks for what no loader can see.
public static class LibraryCheck
{
    public static IReadOnlyList<LibraryMistake> Run(Folder content) => Run(content, out _, out _);

    /// The tables as well, for whoever holds something else against them. One that can't be read whole doesn't hide what is wrong
    /// elsewhere: it is taken from the last build, and named. Without one there are no tables to hold anything against.
    public static IReadOnlyList<LibraryMistake> Run(Folder content, out LibraryImpl? library, out IReadOnlyCollection<string> outdated)
    {
        var (mistakes, replaced) = (new List<LibraryMistake>(), new HashSet<string>());
        var (broken, last) = (new List<string>(), new Lazy<Dictionary<string, byte[]>>(() => LibrarySources.ReadJoined(content)));
        var tables = LibrarySources.ReadTables(content, failure =>
        {
            broken.Add(failure.Table);
            Report(failure);
        });
        TakeFromLastBuild(broken);
        (library, outdated) = (null, replaced);
        var text = LibrarySources.Join(tables);
        var document = new DesignDocument(text, mistakes.Add);
        var whole = new LibraryImpl();
        whole.Load(document);
        if (!broken.TrueForAll(replaced.Contains))
            return mistakes;
        document.NameUnreadTables();
        if (TakeFromLastBuild(document.BrokenTables))
        {
            whole = new();
            whole.Load(new(LibrarySources.Join(tables), _ => { }));
        }
        library = whole;

        foreach (var complaint in Playable.Complaints(whole, content))
            Report(complaint);
        Look("item", new LibraryReferences(text, content, mistakes.Add).Check);
        foreach (var (table, check) in new TableRules(whole, content, mistakes.Add).Checks)
            Look(table, check);
        Look("quest", () => new QuestPaths(whole, mistakes.Add).Check());
        return [.. mistakes.Distinct()];

        bool TakeFromLastBuild(IReadOnlyCollection<string> names)
        {
            foreach (var name in names)
                if (last.Value.TryGetValue(name, out var table) && replaced.Add(name))
                    tables[name] = table;
            return names.Any(replaced.Contains);
        }

        void Report(LibraryException failure) => mistakes.Add(new(failure.Table, failure.Record, "", failure.Reason));

        void Look(string table, Action check)
        {
            try { check(); }
            catch (LibraryException failure) { Report(failure); }
            catch (Exception failure) { mistakes.Add(new(table, "", "", Mistake.ReasonOf(failure))); }
        }
    }
}
