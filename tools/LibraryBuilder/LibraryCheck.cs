using Cloudlift.Engine.Assets;
using Cloudlift.Game.Library;

namespace Cloudlift.LibraryBuilder;

/// Reads the sources with the game's own loader, which hears about every field, and then looks for what no loader can see.
public static class LibraryCheck
{
    public static IReadOnlyList<LibraryMistake> Run(Folder content)
    {
        var mistakes = new List<LibraryMistake>();
        try
        {
            var text = LibrarySources.Join(content);
            var library = new LibraryImpl();
            var document = new DesignDocument(text, mistakes.Add);
            library.Load(document);
            document.NameUnreadTables();

            new LibraryReferences(text, content, mistakes.Add).Check();
            new TableRules(library, mistakes.Add).Check();
            new QuestPaths(library, mistakes.Add).Check();
        }
        catch (LibraryException failure)
        {
            mistakes.Add(new(failure.Table, failure.Record, "", failure.Reason));
        }
        return mistakes;
    }
}
