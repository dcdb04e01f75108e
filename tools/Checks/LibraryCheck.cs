using Cloudlift.Engine.Assets;
using Cloudlift.Game.Library;

namespace Cloudlift.Checks;

/// Reads the sources with the game's own loader, which hears about every field, and then looks for what no loader can see.
public static class LibraryCheck
{
    public static IReadOnlyList<LibraryMistake> Run(Folder content) => Run(content, out _);

    /// The tables themselves, unless they can't be read.
    public static IReadOnlyList<LibraryMistake> Run(Folder content, out LibraryImpl? library)
    {
        var mistakes = new List<LibraryMistake>();
        library = null;
        try
        {
            var text = LibrarySources.Join(content, mistakes.Add);
            if (mistakes.Count > 0)
                return mistakes;
            var read = new LibraryImpl();
            var document = new DesignDocument(text, mistakes.Add);
            read.Load(document);
            document.NameUnreadTables();

            new LibraryReferences(text, content, mistakes.Add).Check();
            new TableRules(read, mistakes.Add).Check();
            new QuestPaths(read, mistakes.Add).Check();
            library = read;
        }
        catch (LibraryException failure)
        {
            mistakes.Add(new(failure.Table, failure.Record, "", failure.Reason));
        }
        return mistakes;
    }
}
