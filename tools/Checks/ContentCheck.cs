using Cloudlift.Engine.Assets;

namespace Cloudlift.Checks;

/// Everything that is wrong with levels, tables, islands, lessons, scenes and puzzles, at once.
public static class ContentCheck
{
    public const string Joined = "lib/lib.json";

    public static IReadOnlyList<Mistake> Run(Folder content)
    {
        var inTables = LibraryCheck.Run(content, out var library);
        List<Mistake> mistakes = [.. inTables.Select(mistake => TableLines.Find(content, mistake)), .. LevelCheck.Run(content)];
        // Tables that can't be read don't hide what is wrong elsewhere: the last that could are there.
        if (library is null && content.Exists(Joined))
        {
            library = new();
            library.LoadLibrary(content.Read(Joined));
            mistakes.Add(new($"{LibrarySources.FolderName}/{inTables[0].Table}.json", 0, 0, "until the tables can be read, everything else is held against those of the last build") { IsNote = true });
        }
        if (library != null)
            mistakes.AddRange([.. GameLevelCheck.Run(content, library), .. LessonCheck.Run(content, library), .. BoardLessonCheck.Run(content, library),
                .. SceneCheck.Run(content, library), .. PuzzleCheck.Run(content, library)]);
        return mistakes;
    }
}
