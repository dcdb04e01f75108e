using Cloudlift.Engine.Assets;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Checks;

/// Everything that is wrong with levels, tables, texts, islands, lessons, scenes, puzzles, sounds and settings, at once.
public static class ContentCheck
{
    public static IReadOnlyList<Mistake> Run(Folder folder)
    {
        var content = new ContentAsWritten(folder);
        var inTables = LibraryCheck.Run(content, out var library, out var outdated);
        List<Mistake> mistakes = [.. inTables.Select(mistake => TableLines.Find(content, mistake))];
        foreach (var table in outdated)
            mistakes.Add(new($"{LibrarySources.FolderName}/{table}.json", 0, 0, "until this table can be read, everything else is held against what it was in the last build") { IsNote = true });
        List<(string Files, Func<IReadOnlyList<Mistake>> Check)> checks =
            [("levels", () => LevelCheck.Run(content)), ("locale", () => Texts.Check(content)), ("map", () => SettingsCheck.Run(content)),
             ("sounds", () => SoundCheck.Run(content)), ("collections", () => TornPictureCheck.Run(content))];
        if (library != null)
            checks.AddRange([
                (MapObjectStates.File, () => ThingCheck.Run(content, library)), ("map", () => GameLevelCheck.Run(content, library)), ("map", () => PuzzleCheck.Run(content, library)), ("map/scenes", () => SceneCheck.Run(content, library)),
                ("lessons/map", () => LessonCheck.Run(content, library)), ("lessons/board", () => BoardLessonCheck.Run(content, library)),
            ]);
        foreach (var (files, check) in checks)
            mistakes.Look(files, () => mistakes.AddRange(check()));
        return [.. mistakes.Concat(content.Otherwise).Distinct()];
    }
}
